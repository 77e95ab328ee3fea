/*
 * Shows the current chapter on the home page: its background, commander, title, level, upgrades
 * and offers. Show does the whole round, and turning the page just changes the current chapter and
 * calls it again. Pictures come later through callbacks and routines, so each of them compares the
 * name or chapter it was started for with the present one before it touches the screen. Buttons
 * are bound once in Awake, while the subscriptions to upgrades and purchases last only as long as
 * the page is enabled.
 */
#include "ui/menus/home/UIPanelMainMenuNew.h"

#include <algorithm>
#include <utility>

#include "accounts/NewsManager.h"
#include "accounts/ThirdPartyManager.h"
#include "audio/BasicMusicPlayer.h"
#include "backend/AssetBundleManager.h"
#include "core/util/Extensions.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "platform/base/PerGame.h"
#include "platform/base/Screen.h"
#include "platform/object/Template.h"
#include "platform/ui/UiTween.h"
#include "story/managers/ChapterManager.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/UIMenu.h"
#include "ui/localization/TableLocalizationManager.h"
#include "ui/localization/TableLocalizedString.h"
#include "ui/menus/Doors.h"
#include "ui/menus/status/UIStatus.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(UIPanelMainMenuNew)

Ref<UIPanelMainMenuNew>& UIPanelMainMenuNew::myInstance() {
    static PerGame<Ref<UIPanelMainMenuNew>> instance;
    return *instance;
}

void UIPanelMainMenuNew::Awake() {
    Super::Awake();
    myInstance() = this;
    BindButtons();
    OnNewsDisplayed();
}

void UIPanelMainMenuNew::OnEnable() {
    G::AbilityManager().eventUpgradeStarted += {this, &UIPanelMainMenuNew::OnUpgradeChanged};
    G::AbilityManager().eventUpgradeFinished += {this, &UIPanelMainMenuNew::OnUpgradeChanged};
    if (ThirdPartyManager* services = G::ThirdParty())
        services->IAP.OnPurchaseSuccess += {this, &UIPanelMainMenuNew::UpdateShopOffer};
    // OnDisable stops the countdown, so it is worked out again from the present time.
    UpdateAds();
}

void UIPanelMainMenuNew::OnDisable() {
    G::AbilityManager().eventUpgradeStarted -= {this, &UIPanelMainMenuNew::OnUpgradeChanged};
    G::AbilityManager().eventUpgradeFinished -= {this, &UIPanelMainMenuNew::OnUpgradeChanged};
    if (ThirdPartyManager* services = G::ThirdParty())
        services->IAP.OnPurchaseSuccess -= {this, &UIPanelMainMenuNew::UpdateShopOffer};
    ads.Stop();
}

void UIPanelMainMenuNew::Update() {
    CoverScreen();  // a window may change its shape
}

// ---- Opening

void UIPanelMainMenuNew::Show() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    // The prologue is not meant to be shown here. After moving on, the chapter has to be asked for
    // again, since the pointer still names the old one.
    if (chapter && chapter->ID() == ChapterManager::PrologueID) {
        G::Chapter().GoToNextChapter(true);
        chapter = G::Chapter().CurrentChapter();
    }
    // Without a chapter only the panel opens; its texts and pictures stay as they were.
    if (!chapter) return Super::Show();

    CDebug::Log("UIPanelMainMenu Show ", chapter->ID());
    // Goes before the pictures, as PrepareFor takes its scale from the size that is set here.
    CoverScreen();
    ShowBackground(*chapter);
    ShowCommander(*chapter);
    Super::Show();
    UpdatingUI();
    UpdateLocalization();
    // Needs the neighbours' IDs, which UpdatingUI has just set through
    // UpdateChapterNavigationButton.
    FetchNeighbours();
    G::GameItem().FetchPictures();
    UpdateAbilityStatus();
    if (UIStatus* status = G::StatusBar()) status->SetupChestRewards();
    AskForWhatWaits();
    ShowUnlimitedRewardTimer();
}

// The picture is made for 16:9; on every other screen two of its sides stick out.
void UIPanelMainMenuNew::CoverScreen() {
    constexpr float shape = 1080.0f / 1920;
    Vector2 screen = Screen::Size();
    float ratio = screen.y / screen.x;
    // One of the two quotients is at least 1, so the picture never gets smaller than 1920 x 1080.
    // A screen of 2400 x 1080 has the ratio 0.45, which gives 0.8 and 1.25; the picture becomes
    // 2400 x 1350. A 4:3 screen gives 1.33 and 2560 x 1440.
    float factor = std::max(ratio / shape, shape / ratio);
    Vector2 size = Vector2(1920, 1080) * factor;
    // Update comes here every frame, so the size is only set when it differs.
    if (imageBackground->object->Size() != size) imageBackground->object->SetSize(size);
}

// Answers may take a while. One for a chapter that the player has left meanwhile is dropped.
void UIPanelMainMenuNew::ShowBackground(const Chapter& chapter) {
    bool isMoving = !chapter.VFXName().empty();
    std::string name = isMoving ? chapter.VFXName() : chapter.ImageName();
    // Notes the wanted name and compares the former one in a single step. The same background is
    // not loaded or faded again when Show runs twice for a chapter.
    if (std::exchange(background, name) == name) return;
    if (isMoving) {
        // The name is captured by value: it is what the routine later compares with the background
        // wanted by then.
        auto show = [this, name](std::shared_ptr<Template> moving) {
            if (moving) G::UI()->StartRoutine(ShowMovingBackground(name, moving));
        };
        G::AssetBundle()->FetchAssetAsync<Template>(name, name, {this, show});
    } else {
        auto show = [this, name](std::shared_ptr<Sprite> picture) {
            if (picture) G::UI()->StartRoutine(ShowPicture(name, picture));
        };
        G::AssetBundle()->FetchSpriteAsync(name, {this, show});
    }
}

// A download takes seconds: whoever turns the page shall not wait for it.
void UIPanelMainMenuNew::FetchNeighbours() const {
    // No callback is passed, as nothing is shown yet; ShowBackground asks for the same names once
    // the player turns the page. The choice between moving background and picture must therefore
    // match the one made there.
    for (int id : {nextChapterID, prevChapterID}) {
        const Chapter* chapter = G::Chapter().GetChapter(id);
        if (!chapter) continue;
        const std::string& moving = chapter->VFXName();
        if (moving.empty())
            G::AssetBundle()->FetchSpriteAsync(chapter->ImageName());
        else
            G::AssetBundle()->FetchAssetAsync<Template>(moving, moving, {});
    }
}

// Large pictures take their time, which no frame has.
static OperationPtr PrepareFor(const Image& place, const Sprite& picture) {
    // The height on the screen, divided by the picture's own, gives the scale. A place 1350 high
    // at world scale 1 and a picture of 1080 make 1.25.
    float height = place.object->Size().y * place.object->WorldScale().y;
    return picture.Prepare(height / float(picture.Height()));
}

// Name and picture are taken by value, since the routine goes on after its caller has returned.
Routine UIPanelMainMenuNew::ShowPicture(std::string name, std::shared_ptr<Sprite> picture) {
    co_await PrepareFor(*imageBackground, *picture);
    // The player may have turned the page during the preparation. Then another name is wanted, and
    // this picture must not cover it.
    if (name != background) co_return;

    // Has to copy the old sprite before the next line replaces it.
    LetFormerPictureFade();
    imageBackground->sprite = picture;
    imageBackground->SetEnabled(true);
    imageBackground->color = Color();
    imageBackground->object->SetActive(true);
    // An earlier clean-up may have been started with the other count and would remove or hide the
    // wrong things. Starting anew also gives the new picture its full half second.
    cleanUp.Stop();
    cleanUp = G::UI()->StartRoutine(CleanUpBackground(0));
}

// It lies above the new one until the clean-up takes it away.
void UIPanelMainMenuNew::LetFormerPictureFade() {
    // A disabled image shows no still picture, as after a moving background has taken over, so
    // there is nothing to fade.
    if (!imageBackground->IsEnabled()) return;
    SceneObject* former = SceneObject::Create("former", imageBackground->object);
    // Anchored to all corners with no size of its own, the copy keeps covering the background even
    // when CoverScreen resizes it.
    former->SetAnchors({0, 0}, {1, 1});
    former->SetSizeDelta({});
    Image* image = former->AddComponent<Image>();
    image->sprite = imageBackground->sprite;
    // The copy lies on top and must not catch taps while it fades.
    image->tapTarget = false;
    // Shorter than the 0.5 seconds that CleanUpBackground waits, so the fade is over before the
    // copy is destroyed.
    FadeTo(image, 0, 0.4_s);
}

Routine UIPanelMainMenuNew::ShowMovingBackground(std::string name, std::shared_ptr<Template> moving) {
    // Sprites at least 1920 wide are prepared one after another before anything is shown; narrower
    // ones are left to load as they are drawn.
    for (Image* part : moving->Root()->GetComponentsInChildren<Image>(Inactive::Include))
        if (part->sprite && part->sprite->Width() >= 1920)
            co_await PrepareFor(*imageBackground, *part->sprite);
    if (name != background) co_return;

    vfxBackground = Instantiate(moving, imageBackground->object);
    cleanUp.Stop();
    // Keeps one child, the background just made.
    cleanUp = G::UI()->StartRoutine(CleanUpBackground(1));
}

// The former background stays below the new one until that is sure to be seen.
Routine UIPanelMainMenuNew::CleanUpBackground(int keep) {
    co_await WaitReal(0.5_s);
    // The page may be gone after the wait.
    if (!imageBackground) co_return;
    // With 0 the image itself is the background and every child goes. With 1 the background is a
    // child, and the image below it is turned off.
    imageBackground->SetEnabled(keep == 0);
    // Children go from the front, so the one added last is what remains. The loop relies on
    // Destroy taking the child out of its parent at once, as it would not end otherwise.
    SceneObject& parent = *imageBackground->object;
    while (parent.ChildCount() > keep) parent.Child(0)->Destroy();
}

void UIPanelMainMenuNew::ShowCommander(const Chapter& chapter) {
    const CommanderData* commander = G::CommanderManager().GetSelectedCommander();
    // Hidden first, so that the former portrait does not stand in the new chapter while the next
    // one loads, or when there is none to show.
    imageActiveCommander->object->SetActive(false);
    if (commander && chapter.Save().HOUnlocked) {
        // Keeps the chapter's ID and not the reference, as the answer may come after the page has
        // been turned.
        auto show = [this, id = chapter.ID()](std::shared_ptr<Sprite> portrait) {
            if (portrait) G::UI()->StartRoutine(ShowPortrait(id, portrait));
        };
        G::AssetBundle()->FetchSpriteAsync(commander->ImageName(), {this, show});
    }
    // Does not wait for the portrait and also runs without a commander, who is then passed as
    // null.
    G::BasicMusicPlayer().PlayMusicBasedOnCommander(commander);
}

Routine UIPanelMainMenuNew::ShowPortrait(int chapterID, std::shared_ptr<Sprite> portrait) {
    co_await PrepareFor(*imageActiveCommander, *portrait);
    // A portrait that was asked for in another chapter is dropped.
    if (chapterID == G::Chapter().CurrentChapter()->ID()) SetActiveCommander(portrait);
}

void UIPanelMainMenuNew::SetActiveCommander(std::shared_ptr<Sprite> sprite) {
    imageActiveCommander->object->SetActive(true);
    imageActiveCommander->sprite = std::move(sprite);
}

void UIPanelMainMenuNew::ShowUnlimitedRewardTimer() {
    G::Popup()->ShowUnlimitedRewardTimer(containerLeftRT);
}

// ---- What it says

static void WriteNumber(Text* text, const char* entry, int number) {
    // The entry is a key even where it reads like a text, as "CHAPTER {0}" does. The number goes
    // in as an argument, so it is filled in again after a change of language.
    G::TableLocalization()->SetStringFormat(text, {"String-UI-Main", entry, {number}});
}

void UIPanelMainMenuNew::UpdatingUI() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;

    G::UI()->TakeCurrentChapter();
    WriteNumber(chapterNumberText, "CHAPTER {0}", G::UI()->GetChapterNumber(*chapter));
    // Set before the title is written, so that its translation already reaches the callback. A
    // later change of language gives the title another width and comes this way, too.
    TableLocalizedString::Of(chapterTitleText).SetCallback({this, &UIPanelMainMenuNew::UpdatePanelSize});
    chapterTitleText->SetText(chapter->Name());
    // Measured here as well, so that the panel fits even when no translation arrives.
    UpdatePanelSize();
    gameLevelText->object->SetActive(true);
    UpdateMode();
    UpdateShopOffer();
    UpdateChapterNavigationButton();
    OnNewsDisplayed();
}

void UIPanelMainMenuNew::UpdatePanelSize() {
    // Leaves 250 beside the title: one that is 400 wide gets a panel of 650.
    panelTitleRT->SetWidth(chapterTitleText->PreferredWidth() + 250);
}

void UIPanelMainMenuNew::UpdateMode() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;
    int level = G::Data().UserData->GetLatestLevel(chapter->ID())->Level;
    // The level is the latest one saved for this chapter. At level 12 a completed chapter uses the
    // entry "Lv. {0}" and one still being played "Level {0}", both with 12.
    WriteNumber(gameLevelText, chapter->Completed() ? "Lv. {0}" : "Level {0}", level);
    VFXButtonContinueStory->SetActive(chapter->IsAvailable());
    imageStarReq->object->SetActive(false);
}

void UIPanelMainMenuNew::UpdateShopOffer() {
    auto forOnce = G::GameItem().GetGameItemByCurrencyType(CurrencyType::OneTimeOffer);
    // A one-time offer counts until it has been bought once; for special offers it is enough that
    // there is one. With the only one-time offer bought and no special offer, the button
    // disappears.
    bool isNew = std::any_of(forOnce.begin(), forOnce.end(),
                             [](const GameItem* item) { return item->TotalBought() == 0; });
    bool isOffered = isNew || !G::GameItem().GetGameItemByCurrencyType(CurrencyType::SpecialOffer).empty();
    nonStandardOfferButton->object->SetActive(isOffered);
}

void UIPanelMainMenuNew::UpdateChapterNavigationButton() {
    prevChapterID = G::Chapter().PreviousVisibleChapter();
    nextChapterID = G::Chapter().NextVisibleChapter();
    // An ID of 0 or less means that there is no such chapter, and the arrow is hidden.
    prevChapterButton->object->SetActive(prevChapterID > 0);
    nextChapterButton->object->SetActive(nextChapterID > 0);
}

void UIPanelMainMenuNew::OnNewsDisplayed() {
    newsNotif->SetUnread(G::News().TotalUnread);
}

void UIPanelMainMenuNew::OnUpgradeChanged(Ability& ability) {
    // Upgrades can start and finish in other chapters while this page is open; those change
    // nothing here.
    if (ability.IsInChapter(G::UI()->currentChapterID)) UpdateAbilityStatus();
}

void UIPanelMainMenuNew::UpdateAbilityStatus() {
    size_t finished = G::AbilityManager().GetAbilityUpgraded().size();
    // With nothing finished the old number stays in the text, and the icon is turned off instead.
    if (finished > 0) availableTechUpgradeText->SetText(std::to_string(finished));
    techUpgradeActiveIconGO->SetActive(finished > 0);

    const Ability* running = G::AbilityManager().GetAbilityShortestTimeUpgrade();
    // Null means that no upgrade is running, which hides the timer and its background together.
    techUpgradeTimerText->object->SetActive(running);
    techUpgradeBackground->SetEnabled(running);
    if (running)
        techUpgradeTimerText->SetText(
            TimeSpanExtensions::ToHHMMSSFormat(running->timerUpgrading.TimeRemaining()));
}

// ---- Its buttons

void UIPanelMainMenuNew::BindButtons() {
    // Makes a click handler from a popup's name and the method that shows it. Both are copied into
    // the handler, as it outlives this method.
    auto open = [](const char* popup, void (UIPopupManager::*show)()) {
        return Action([popup, show] { OpenDoor(popup, show); });
    };
    playButton->OnClick += [] {
        OpenDoor("UIPopupChapterMenuSwitch", [] {
            // Asked for when the door opens, not when the button is bound, because the chapter
            // changes with every turn of the page. The story is offered only if it was selected
            // and the chapter is available.
            const Chapter* chapter = G::Chapter().CurrentChapter();
            bool showStory = chapter && chapter->IsStoryModeSelected() && chapter->IsAvailable();
            G::Popup()->ShowPopupChapterMenuSwitch(showStory, nullptr);
        });
    };
    mapButton->OnClick += open("UIPanelMap", &UIPopupManager::ShowMapPanel);
    techUpgradeButton->OnClick += open("UIPanelTechUpgrade", &UIPopupManager::ShowTechUpgradePanel);
    goldenTicketButton->OnClick += open("UIPopupGoldenTicket", &UIPopupManager::ShowGoldenTicketPopup);
    ladderButton->OnClick += {this, &UIPanelMainMenuNew::OpenLadder};
    // The ID is read through this at each tap. A copy made here would keep the value from before
    // the first Show.
    prevChapterButton->OnClick += {this, [this] { TurnTo(prevChapterID); }};
    nextChapterButton->OnClick += {this, [this] { TurnTo(nextChapterID); }};
    newsButton->OnClick += {this, &UIPanelMainMenuNew::OpenNews};
    nonStandardOfferButton->OnClick += {this, &UIPanelMainMenuNew::OpenOffers};
    watchAdsVivuzivButton->OnClick += {this, &UIPanelMainMenuNew::OnClickWatchAdsVivuzivButton};
}

void UIPanelMainMenuNew::TurnTo(int chapterID) {
    // If the move is refused, the page stays as it is and nothing is loaded.
    if (G::Chapter().GoToChapter(chapterID)) Show();
}

void UIPanelMainMenuNew::OpenLadder() {
    // Set before the panel changes, so that the next page already finds the mode.
    G::UI()->isStoryMode = false;
    GotoPanel(PanelMenuType::miniGame);
}

void UIPanelMainMenuNew::OpenNews() {
    if (!G::UI()->IsBlocked() && !isAnimating) ShowPopupOnDevelopment();
}

void UIPanelMainMenuNew::OpenOffers() {
    UIStatus* status = G::StatusBar();
    // Without a status bar or its shop panel the tap does nothing.
    if (status && status->panelGameShopNew) status->panelGameShopNew->ShowNonStandard();
}

void UIPanelMainMenuNew::ButtonPressedGame() {
    // A tap that comes while the screen is blocked or animating is dropped before it can change
    // the mode.
    if (G::UI()->IsBlocked() || isAnimating) return;
    G::UI()->isStoryMode = false;
    GotoPanel(PanelMenuType::chapter);
}

void UIPanelMainMenuNew::ButtonPressedPlayMiniGame() {
    // Looked up at the tap and copied into the action, so the popup gets this level even if the
    // door opens later.
    auto latest = G::Data().UserData->GetLatestLevel(G::UI()->currentChapterID);
    OpenDoor("UIPopupChapterMenuSwitch", [latest] { G::Popup()->ShowPopupChapterMenuSwitch(false, latest); });
}
