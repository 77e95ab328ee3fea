/*
 * Presents the current chapter with its number, title, level and pictures, and binds the buttons
 * that lead on. Show does a full pass: it steps past the prologue, sets the pictures, then the
 * texts, the upgrades and the chest rewards, and finally requests popups. TurnTo repeats that pass
 * after a change of chapter. In between, events refresh single parts, such as the news badge, the
 * upgrades or the shop offer; they are subscribed in OnEnable and released in OnDisable. The
 * update methods read the chapter afresh rather than keep a pointer to it.
 */
#include "menus/home/UIPanelMainMenuNew.h"

#include <algorithm>

#include "accounts/ThirdPartyManager.h"
#include "accounts/news/NewsManager.h"
#include "core/util/Extensions.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/base/PerGame.h"
#include "story/managers/ChapterManager.h"
#include "ui/localization/TableLocalizationManager.h"
#include "ui/localization/TableLocalizedString.h"

REGISTER_CLASS(UIPanelMainMenuNew)

Ref<UIPanelMainMenuNew>& UIPanelMainMenuNew::myInstance() {
    // Handed out by reference, because Awake stores the page through it.
    static PerGame<Ref<UIPanelMainMenuNew>> instance;
    return *instance;
}

void UIPanelMainMenuNew::Awake() {
    Super::Awake();
    myInstance() = this;
    // Bound here and not in OnEnable, which runs again each time the page is enabled and would add
    // every handler once more.
    BindButtons();
    OnNewsDisplayed();
}

void UIPanelMainMenuNew::OnEnable() {
    // Whatever opens from here closes to here, and the back key leads nowhere.
    isFromEpisode() = false;
    if (UIMenu* menu = G::UI()->menu) menu->isFromMap = false;
    G::UI()->UpdateAndroidBackButton({});
    G::News().OnNewsDisplayed += {this, &UIPanelMainMenuNew::OnNewsDisplayed};
    // Start, finish and collection of an upgrade all change the same two displays, so one handler
    // serves them. Every subscription here must be taken back in OnDisable.
    G::AbilityManager().eventUpgradeStarted += {this, &UIPanelMainMenuNew::OnUpgradeChanged};
    G::AbilityManager().eventUpgradeFinished += {this, &UIPanelMainMenuNew::OnUpgradeChanged};
    G::AbilityManager().eventAbilityLevelUp +=
        {this, &UIPanelMainMenuNew::OnUpgradeChanged};  // it was collected
    // The services may be absent, so they are checked here and again when unsubscribing.
    if (ThirdPartyManager* services = G::ThirdParty())
        services->IAP.OnPurchaseSuccess += {this, &UIPanelMainMenuNew::UpdateShopOffer};
    // Starts the countdown again that OnDisable stopped, from the time that is left by now.
    UpdateAds();
}

void UIPanelMainMenuNew::OnDisable() {
    G::News().OnNewsDisplayed -= {this, &UIPanelMainMenuNew::OnNewsDisplayed};
    G::AbilityManager().eventUpgradeStarted -= {this, &UIPanelMainMenuNew::OnUpgradeChanged};
    G::AbilityManager().eventUpgradeFinished -= {this, &UIPanelMainMenuNew::OnUpgradeChanged};
    G::AbilityManager().eventAbilityLevelUp -= {this, &UIPanelMainMenuNew::OnUpgradeChanged};
    if (ThirdPartyManager* services = G::ThirdParty())
        services->IAP.OnPurchaseSuccess -= {this, &UIPanelMainMenuNew::UpdateShopOffer};
    ads.Stop();
}

void UIPanelMainMenuNew::Update() {
    FillScreen();  // a window may change its shape
}

// ---- Opening

void UIPanelMainMenuNew::Show() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (chapter && chapter->ID() == ChapterManager::PrologueID) {
        // The prologue has no page of its own here. Moving on changes the current chapter, so the
        // pointer must be fetched again.
        G::Chapter().GoToNextChapter(true);
        chapter = G::Chapter().CurrentChapter();
    }
    // Without a chapter there is nothing to fill in; the page still opens, but no texts are
    // updated and no popups requested.
    if (!chapter) return Super::Show();

    CDebug::Log("UIPanelMainMenu Show ", chapter->ID());
    FillScreen();
    ShowBackground(*chapter);
    ShowCommander(*chapter);
    Super::Show();
    UpdatingUI();
    UpdateLocalization();
    UpdateAbilityStatus();
    if (UIStatus* status = G::StatusBar()) status->SetupChestRewards();
    RequestPopups();
    ShowUnlimitedRewardTimer();
}

void UIPanelMainMenuNew::ShowUnlimitedRewardTimer() {
    G::Popup()->ShowUnlimitedRewardTimer(containerLeftRT);
}

// ---- What it says

static void WriteNumber(Text* text, const char* entry, int number) {
    // The entry is the key in the table, braces included, and not the text itself. With "Level
    // {0}" and 12, the table's wording for that key gets 12 in place of {0}.
    G::TableLocalization()->SetStringFormat(text, {"String-UI-Main", entry, {number}});
}

void UIPanelMainMenuNew::UpdatingUI() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;

    // Done before GetChapterNumber and the steps below, so that the menus and this page speak of
    // the same chapter.
    G::UI()->TakeCurrentChapter();
    WriteNumber(chapterNumberText, "CHAPTER {0}", G::UI()->GetChapterNumber(*chapter));
    // The callback fits the plate when the localized title changes later; the direct call below
    // fits it to the name just set.
    TableLocalizedString::Of(chapterTitleText).SetCallback({this, &UIPanelMainMenuNew::UpdatePanelSize});
    chapterTitleText->SetText(chapter->Name());
    UpdatePanelSize();
    gameLevelText->object->SetActive(true);
    UpdateMode();
    UpdateShopOffer();
    UpdateChapterNavigationButton();
    OnNewsDisplayed();
}

void UIPanelMainMenuNew::UpdatePanelSize() {
    // The plate keeps a fixed 250 beyond the text: a title 400 wide gets a plate of 650.
    panelTitleRT->SetWidth(chapterTitleText->PreferredWidth() + 250);
}

void UIPanelMainMenuNew::UpdateMode() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;
    int level = G::Data().UserData->GetLatestLevel(chapter->ID())->Level;
    // A completed chapter uses the "Lv." entry, one still being read the "Level" entry; the number
    // is the chapter's latest level in both cases.
    WriteNumber(gameLevelText, chapter->Completed() ? "Lv. {0}" : "Level {0}", level);
    VFXButtonContinueStory->SetActive(chapter->IsAvailable());
    imageStarReq->object->SetActive(false);
}

void UIPanelMainMenuNew::UpdateShopOffer() {
    auto forOnce = G::GameItem().GetGameItemByCurrencyType(CurrencyType::OneTimeOffer);
    // One item never bought is enough: counts of 1 and 0 show the button. If all were bought, or
    // there are none, any_of gives false and the button depends on the special offers.
    bool isNew = std::any_of(forOnce.begin(), forOnce.end(),
                             [](const GameItem* item) { return item->TotalBought() == 0; });
    bool isOffered = isNew || !G::GameItem().GetGameItemByCurrencyType(CurrencyType::SpecialOffer).empty();
    nonStandardOfferButton->object->SetActive(isOffered);
}

void UIPanelMainMenuNew::UpdateChapterNavigationButton() {
    // Kept in fields because the handlers of the two arrows read them at the tap. An ID of 0 hides
    // its arrow.
    prevChapterID = G::Chapter().PreviousVisibleChapter();
    nextChapterID = G::Chapter().NextVisibleChapter();
    prevChapterButton->object->SetActive(prevChapterID > 0);
    nextChapterButton->object->SetActive(nextChapterID > 0);
    // Needs a current chapter, which UpdatingUI has checked before it calls this.
    const Chapter& chapter = *G::Chapter().CurrentChapter();
    nextChapterText->object->SetActive(chapter.Completed());
    // There may be more than the button leads to: it waits for chapters that were skipped.
    toBeContinued->SetActive(chapter.Completed() && !G::Chapter().GetNextChapter(chapter.ID()));
}

void UIPanelMainMenuNew::OnNewsDisplayed() {
    newsNotif->SetUnread(G::News().TotalUnread());
}

void UIPanelMainMenuNew::OnUpgradeChanged(Ability& ability) {
    // Upgrades that do not belong to the current chapter leave the display as it is.
    if (ability.IsInChapter(G::UI()->currentChapterID)) UpdateAbilityStatus();
}

void UIPanelMainMenuNew::UpdateAbilityStatus() {
    size_t finished = G::AbilityManager().GetAbilityUpgraded().size();
    // The count is written only above zero; at zero its icon is hidden instead.
    if (finished > 0) availableTechUpgradeText->SetText(std::to_string(finished));
    techUpgradeActiveIconGO->SetActive(finished > 0);

    const Ability* running = G::AbilityManager().GetAbilityShortestTimeUpgrade();
    // The pointer serves as the condition: with no upgrade running it is null, and timer and
    // background are both switched off. Otherwise the timer shows the upgrade that will finish
    // first.
    techUpgradeTimerText->object->SetActive(running);
    techUpgradeBackground->SetEnabled(running);
    if (running)
        techUpgradeTimerText->SetText(
            TimeSpanExtensions::ToHHMMSSFormat(running->timerUpgrading.TimeRemaining()));
}

// ---- Its buttons

void UIPanelMainMenuNew::BindButtons() {
    playButton->OnClick += OpenCurrentChapter;
    contentsButton->OnClick += [] { G::Popup()->AddToPriorityPopup("UIPopupContents"); };
    mapButton->OnClick += [] { G::Popup()->ShowMapPanel(); };
    techUpgradeButton->OnClick += [] { G::Popup()->ShowTechUpgradePanel(); };
    goldenTicketButton->OnClick += [] { G::Popup()->ShowGoldenTicketPopup(); };
    ladderButton->OnClick += OpenLadder;
    // The lambda reads prevChapterID when tapped, so it follows each change of chapter without
    // being bound again.
    prevChapterButton->OnClick += {this, [this] { TurnTo(prevChapterID); }};
    nextChapterButton->OnClick += {this, [this] { TurnTo(nextChapterID); }};
    castButton->OnClick += {this, [this] { LeaveFor(StateMenu::characterGallery); }};
    awardsButton->OnClick += {this, [this] { LeaveFor(StateMenu::characterAward); }};
    newsButton->OnClick += {this, &UIPanelMainMenuNew::OpenNews};
    nonStandardOfferButton->OnClick += {this, &UIPanelMainMenuNew::OpenOffers};
    watchAdsVivuzivButton->OnClick += {this, &UIPanelMainMenuNew::OnClickWatchAdsVivuzivButton};
}

void UIPanelMainMenuNew::TurnTo(int chapterID) {
    // If the change of chapter is refused, the page stays as it is; otherwise it is filled anew,
    // arrows included.
    if (G::Chapter().GoToChapter(chapterID)) Show();
}

void UIPanelMainMenuNew::OpenNews() {
    // The leading :: calls the free function; without it this method would call itself.
    if (!G::UI()->IsBlocked() && !isAnimating) ::OpenNews();
}

void UIPanelMainMenuNew::LeaveFor(StateMenu state) {
    // A tap is dropped while the menus are blocked or the page still moves, so two changes of
    // state do not overlap.
    if (!G::UI()->IsBlocked() && !isAnimating) G::UI()->ChangeState(state);
}

void UIPanelMainMenuNew::OpenOffers() {
    if (UIStatus* status = G::StatusBar()) status->panelGameShopNew->ShowNonStandard();
}

void UIPanelMainMenuNew::ButtonPressedGame() {
    if (G::UI()->IsBlocked() || isAnimating) return;
    // The mode is set before the panel changes, so that the chapter page opens on the games.
    G::UI()->isStoryMode = false;
    GotoPanel(PanelMenuType::chapter);
}

void UIPanelMainMenuNew::ButtonPressedPlayMiniGame() {
    // The level comes from the chapter that the menus hold as current, and goes along to the
    // popup's game side.
    auto latest = G::Data().UserData->GetLatestLevel(G::UI()->currentChapterID);
    G::Popup()->ShowPopupChapterMenuSwitch(false, latest);
}
