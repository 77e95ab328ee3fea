/*
 * Fills the status bar and rearranges it for the scene being shown. UpdateUI refreshes amounts,
 * experience, portrait, name, hints and lives; player, currency and sign-in events lead to it. A
 * routine polls once a second what is not covered by these events: the key timer and the unlimited
 * boosters. The methods at the end switch groups of buttons for results, level menu and dialogues,
 * where hoMenuGO and nonHOMenuGO take turns.
 */
#include "menus/status/UIStatus.h"

#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "audio/jukebox/UIPanelMusicJukeBox.h"
#include "backend/AssetBundleManager.h"
#include "backend/FirebaseManager.h"
#include "characters/CharExpression.h"
#include "characters/Character.h"
#include "characters/CharacterPictures.h"
#include "characters/inventory/UIPanelInventory.h"
#include "characters/portraits/PreviewAvatarExpression.h"
#include "core/util/Extensions.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "platform/base/Trim.h"
#include "platform/ui/SpriteInto.h"
#include "saves/DataManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIStatus)

UIStatus* G::StatusBar() {
    UIPopupManager* popups = G::Popup();
    // Null while the game quits and until the floating menu was first shown, so callers have to
    // check.
    return popups && popups->floatingMainMenu ? popups->floatingMainMenu->panelStatus.Get() : nullptr;
}

void UIStatus::OnEnable() {
    extraGO->SetActive(false);
    G::UI()->OnUpdatePanelStatusPlayer += {this, &UIStatus::UpdateUI};
    G::Player().OnLevelUp += {this, &UIStatus::UpdateUI};
    G::EventQueue().Subscribe(*this);
    SetupChestRewards();
    StartRoutine(KeepUpToDate());
}

void UIStatus::Start() {
    CDebug::Log("Start");
    BindControls();
    UpdateExtraButton();
    // Hide also brings the panel's buttons and speeds in line with the save.
    panelDialogueAutoPlay->Hide();
    G::Currency().OnCurrencyChanged += {this, &UIStatus::OnCurrencyChanged};
    UpdateUI();
}

void UIStatus::OnDisable() {
    // The manager may be gone already when the game quits, and then there is nothing to
    // unsubscribe from.
    if (UIManager* ui = G::UI()) ui->OnUpdatePanelStatusPlayer -= {this, &UIStatus::UpdateUI};
    G::Player().OnLevelUp -= {this, &UIStatus::UpdateUI};
    G::EventQueue().Unsubscribe(*this);
}

// A sign-in may bring another name.
bool UIStatus::Accept(const ClassInfo& eventType) {
    return eventType == FirebaseManager::StaticClass();
}

void UIStatus::OnEventCalled(EventItem& item) {
    static constexpr const char* news[] = {"OnNeedUpdate", "OnLoggedOn",     "OnLoggedOut",
                                           "OnConnected",  "OnDisconnected", "OnAuthFailed"};
    // Other events from the same source pass without a refresh.
    if (std::ranges::find(news, item.EventName) != std::end(news)) UpdateUI();
}

// ---- What is shown

void UIStatus::UpdateUI() {
    // Notices can come before the player's data are there, and everything below reads them.
    if (!G::Player().Initialized()) return;
    for (CurrencyCounter* amount : amounts) amount->UpdateUI();
    ShowExperience("f0");
    UpdateAvatar();
    UpdateName();
    hints->UpdateUI();
    lives->UpdateUI();
}

void UIStatus::UpdatePlayerMoney() {
    // cashButton has to carry a CurrencyCounter itself. Its refresh leaves the rest of the bar
    // alone.
    cashButton->GetComponent<CurrencyCounter>()->UpdateUI();
}

void UIStatus::UpdatePlayerEXP() {
    ShowExperience("n0");
}

void UIStatus::ShowExperience(const char* format) {
    const PlayerManager& player = G::Player();
    // What has not been counted up yet is taken off: 120 owned with 20 missing shows as 100, and
    // with 400 for the next level the bar fills to 0.25.
    double exp = player.Exp() - G::Currency().Missing(CurrencyType::Exp), next = player.GetNextLevelExp();
    textLevel->SetText(std::to_string(player.Level()));
    textEXP->SetText(FormatNumber(exp, format) + "/" + FormatNumber(next, format));
    // At the highest level there is no next one to measure against, so the bar is simply full.
    bool isHighest = !player.GetNextLevel();
    imageEXPBar->fillAmount = isHighest ? 1 : float(exp / next);
}

// Amounts count by themselves, lives and hints do not.
void UIStatus::OnCurrencyChanged(double, double missing, CurrencyType type) {
    if (type == CurrencyType::Exp) ShowExperience("f0");
    // Experience follows each step of its count, but the whole bar waits for the last step, where
    // nothing is missing. Life is the exception and refreshes it on every notice.
    if (missing == 0 || type == CurrencyType::Life) UpdateUI();
}

void UIStatus::SetupChestRewards() {
    chests->UpdateUI();
}

void UIStatus::UpdateUnlimited() {
    const BoosterManager& boosters = G::BoosterManager();
    UpdateUnlimitedLives(boosters.IsUnlimitedBoosterOn(BoosterType::lifes));
    UpdateUnlimitedHints(boosters.AreHintsUnlimited());
}

void UIStatus::UpdateUnlimitedLives(bool isOn) {
    lives->ShowUnlimited(isOn);
}

void UIStatus::UpdateUnlimitedHints(bool isOn) {
    hints->ShowUnlimited(isOn);
}

void UIStatus::PlayVivuzivEffect() {
    vivuzivAnimator->SetTrigger("animate");
}

Routine UIStatus::KeepUpToDate() {
    // The wait stands in the loop's step, so the first pass runs without it. Real seconds keep the
    // display going whatever the game's time scale is.
    for (;; co_await WaitReal(1_s)) {
        ShowKeyTimer();
        UpdateUnlimited();
    }
}

void UIStatus::ShowKeyTimer() {
    const Timer& timer = G::Player().KeyGeneratorTimer;
    bool isCounting = timer.State() == TimerState::Started;
    panelTimerKey->SetActive(isCounting);
    // The text can stay as it is when nothing counts, since its panel is hidden then.
    if (isCounting) textTimerKey->SetText(TimeSpanExtensions::ToClockFormat(timer.TimeRemaining()));
}

// ---- The portrait and the name

void UIStatus::UpdateAvatar() {
    CharExpression* avatar = G::Player().Avatar();
    std::string id = avatar ? avatar->ID() : "";
    // UpdateUI runs often, and this spares fetching the pictures again while the portrait is the
    // same.
    if (shownAvatar == id) return;
    shownAvatar = id;

    AssetBundleManager& pictures = *G::AssetBundle();
    Character* character = avatar ? avatar->Character() : nullptr;
    // Without an avatar or its character, the circle of Helob stands in.
    std::string circle = CircleOf(character ? character->Type() : CharType::Helob);
    for (Image* image : imagesAvatarCircle) image->sprite = pictures.GetSprite(circle);
    for (Image* image : imagesAvatar) {
        // Replaces the former portrait at once. It stays when there is no avatar; otherwise
        // FetchSprite is asked for the real picture.
        image->sprite = pictures.GetSprite("avatar_placeholder");
        if (avatar) avatar->FetchSprite(SpriteInto(image));
    }
}

void UIStatus::UpdateName() {
    if (textNameInput->IsActive()) return;  // the player is writing another one
    textNameInput->SetTextSilently(FindName());
    TableLocalizationManager::SetPlainText(textNameHO, textNameInput->GetText());
}

// Until the player chooses a name it is the first one of the account.
std::string UIStatus::FindName() const {
    PlayerManager& player = G::Player();
    const UserSave& user = G::User().Save();
    // The saved name wins once it was edited, and it is also used when neither account is signed
    // in.
    if (user.IsNameEdited || (!player.IsGoogleLoggedOn() && !player.IsFacebookLoggedOn()))
        return user.DisplayName;
    // Google goes first when both are signed in.
    auto type = player.IsGoogleLoggedOn() ? SocialAccountType::Google : SocialAccountType::Facebook;
    auto account = player.GetAccountSave(type, true);
    // Cuts at the first space, so "First Last" gives "First". Without a space find returns npos,
    // and substr then takes the whole name.
    return account ? account->DisplayName.substr(0, account->DisplayName.find(' ')) : "";
}

void UIStatus::EditName() {
    textNameInput->Activate();
}

void UIStatus::OnNameEdited(std::string name) {
    bool isBlank = Trim(name).empty();
    UserSave& user = G::User().Save();
    // Trimming serves the test alone, and the name is stored as typed. A blank entry leaves the
    // stored name untouched and is not tracked below.
    if (!isBlank) user.DisplayName = name;
    user.IsNameEdited = true;
    // Has to follow both writes, since FindName reads DisplayName and IsNameEdited.
    UpdateName();
    if (UIManager* ui = G::UI()) ui->UpdatePanelStatusPlayer();  // the profile shows it, too
    TrackingManager* tracking = G::Tracking();  // null when the game quits while the player types
    if (tracking && !isBlank) tracking->DoTrack("PlayerRenamed");
}

// ---- The look for other scenes

void UIStatus::SetButtonActive(bool value) {
    // The controls stay where they are and merely stop reacting.
    for (Selectable* control :
         std::initializer_list<Selectable*>{avatarButton, keyButton, platinumKeyButton, cashButton,
                                            vivuzivButton, editNameButton, textNameInput})
        control->interactable = value;
}

void UIStatus::ShowHideEditButton(bool isShow) {
    editNameButton->object->SetActive(isShow);
}

void UIStatus::ShowOnlyExtraMenu(bool extraOnly) {
    nonExtraGO->SetActive(!extraOnly);
    statusBGImage->SetEnabled(!extraOnly);
}

void UIStatus::UpdateExtraButton() {
    StateMenu state = G::UI()->currentStateMenu;
    // Home and story background exclude one another, while autoplay and exit belong to a running
    // dialogue. The state is read once, so a later change needs another call.
    homeButton->object->SetActive(state == StateMenu::storyBackground);
    storyBackgroundButton->object->SetActive(state != StateMenu::storyBackground);
    autoplayButton->object->SetActive(state == StateMenu::playDialogue);
    exitChapterButton->object->SetActive(state == StateMenu::playDialogue);
}

void UIStatus::ShowAutoPlay(bool isShow, bool playAnimation) {
    // Hiding first ends a fade left from an earlier call. With isShow but without playAnimation
    // the panel stays hidden.
    panelDialogueAutoPlay->Hide();
    if (isShow && playAnimation) panelDialogueAutoPlay->Show();
}

void UIStatus::OnShowHOResult() {
    // Game time runs at normal speed from here, whatever scale was set before.
    Time::SetScale(1);
    hoMenuGO->SetActive(true);
    nonHOMenuGO->SetActive(false);
    extraButton->object->SetActive(false);
    panelProgressChestRT->SetActive(true);  // the ladder, from which the level was started, hides it
    // OnShowHideLevelMenuPopup hides both keys while the ladder is open, so they have to be
    // brought back here.
    keyButton->object->SetActive(true);
    platinumKeyButton->object->SetActive(true);
    SetupChestRewards();
}

void UIStatus::OnHideHOResult() {
    hoMenuGO->SetActive(false);
    nonHOMenuGO->SetActive(true);
}

void UIStatus::OnShowHideLevelMenuPopup(bool isShow) {
    isShowingLevelMenu = isShow;
    extraGO->SetActive(false);  // it would cover the leaderboard
    // Closing runs the same lines as opening with the opposite values, so no former state has to
    // be remembered. StatusBarLook::Restore reads hoMenuGO to tell which of the two menus belongs
    // on the screen.
    hoMenuGO->SetActive(isShow);
    nonHOMenuGO->SetActive(!isShow);
    panelProgressChestRT->SetActive(!isShow);
    keyButton->object->SetActive(!isShow);
    platinumKeyButton->object->SetActive(!isShow);
}
