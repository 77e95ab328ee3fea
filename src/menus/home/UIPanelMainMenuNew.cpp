#include "menus/home/UIPanelMainMenuNew.h"

#include <algorithm>

#include "accounts/ThirdPartyManager.h"
#include "accounts/news/NewsManager.h"
#include "core/records/Ladder.h"
#include "core/util/Extensions.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/Doors.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/home/UIPopupContents.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/base/PerGame.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/WayOn.h"
#include "ui/localization/TableLocalizationManager.h"
#include "ui/localization/TableLocalizedString.h"
#include "ui/widgets/LabelOf.h"

REGISTER_CLASS(UIPanelMainMenuNew)

Ref<UIPanelMainMenuNew>& UIPanelMainMenuNew::myInstance() {
    static PerGame<Ref<UIPanelMainMenuNew>> instance;
    return *instance;
}

void UIPanelMainMenuNew::Awake() {
    Super::Awake();
    myInstance() = this;
    WayOn::TurnBack();
    BindButtons();
    OnNewsDisplayed();
}

void UIPanelMainMenuNew::OnEnable() {
    G::News().OnNewsDisplayed += {this, &UIPanelMainMenuNew::OnNewsDisplayed};
    G::Currency().OnCurrencyChanged += {this, &UIPanelMainMenuNew::UpdateMode};  // a key opens a way
    if (ThirdPartyManager* services = G::ThirdParty())
        services->IAP.OnPurchaseSuccess += {this, &UIPanelMainMenuNew::UpdateShopOffer};
    UpdateAds();
    StartRoutine(FollowWhatWaits());
}

void UIPanelMainMenuNew::OnDisable() {
    G::News().OnNewsDisplayed -= {this, &UIPanelMainMenuNew::OnNewsDisplayed};
    G::Currency().OnCurrencyChanged -= {this, &UIPanelMainMenuNew::UpdateMode};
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
    if (chapter && chapter->ID() == ChapterManager::PrologueID) {
        G::Chapter().GoToNextChapter(true);
        chapter = G::Chapter().CurrentChapter();
    }
    if (!chapter) return Super::Show();

    CDebug::Log("UIPanelMainMenu Show ", chapter->ID());
    CoverScreen();
    ShowBackground(*chapter);
    ShowCommander(*chapter);
    Super::Show();
    UpdatingUI();
    UpdateLocalization();
    FetchNeighbours();
    G::GameItem().FetchPictures();
    UpdateAbilityStatus();
    if (UIStatus* status = G::StatusBar()) status->SetupChestRewards();
    AskForWhatWaits();
    ShowUnlimitedRewardTimer();
}

void UIPanelMainMenuNew::ShowUnlimitedRewardTimer() {
    G::Popup()->ShowUnlimitedRewardTimer(containerLeftRT);
}

// ---- What it says

static void WriteNumber(Text* text, const char* entry, int number) {
    G::TableLocalization()->SetStringFormat(text, {"String-UI-Main", entry, {number}});
}

void UIPanelMainMenuNew::UpdatingUI() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;

    G::UI()->TakeCurrentChapter();
    WriteNumber(chapterNumberText, "CHAPTER {0}", G::UI()->GetChapterNumber(*chapter));
    TableLocalizedString::Of(chapterTitleText).SetCallback({this, &UIPanelMainMenuNew::UpdatePanelSize});
    chapterTitleText->SetText(chapter->Name());
    UpdatePanelSize();
    gameLevelText->object->SetActive(true);
    ShowDoorsInTime();
    UpdateMode();
    UpdateShopOffer();
    UpdateChapterNavigationButton();
    OnNewsDisplayed();
}

// A new player has enough to look at: the first level brings the workshop, and each day one or two doors more
// to what the chapters have opened.
void UIPanelMainMenuNew::ShowDoorsInTime() {
    auto isRead = [](const auto& chapter) {
        return chapter->Completed() && chapter->ID() != ChapterManager::PrologueID;
    };
    auto read = std::ranges::count_if(G::Chapter().Chapters, isRead);
    bool hasWon = HasWonLevels(*G::Data().UserData);
    techUpgradeButton->object->SetActive(hasWon);
    auto days = DaysPlayed();
    mapButton->object->SetActive(days >= 1 && (read >= 1 || hasWon));
    newsButton->object->SetActive(days >= 1 && read >= 1);
    awardsButton->object->SetActive(days >= 2 && read >= 2);
    watchAdsVivuzivButton->object->SetActive(days >= 2 && read >= 2);
    goldenTicketButton->object->SetActive(days >= 3 && read >= 3);
}

void UIPanelMainMenuNew::UpdatePanelSize() {
    panelTitleRT->SetWidth(chapterTitleText->PreferredWidth() + 250);
}

void UIPanelMainMenuNew::UpdateMode() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return;
    const Chapter* played = WayOn::Find().FindLevelsBeside();
    ladderButton->object->SetActive(played);
    if (played) {
        int level = G::Data().UserData->GetLatestLevel(played->ID())->Level;
        WriteNumber(gameLevelText, played->Completed() ? "Lv. {0}" : "Level {0}", level);
        WriteNumber(levelsChapterText, "CHAPTER {0}", G::UI()->GetChapterNumber(*played));
        levelsChapterText->object->Parent()->SetActive(played != chapter);
    }
    VFXButtonContinueStory->SetActive(chapter->IsAvailable());
    imageStarReq->object->SetActive(false);
    ShowWayOn();
}

void UIPanelMainMenuNew::ShowWayOn() {
    WayOn way = WayOn::Find();
    LabelOf(playButton)->SetText(way.Name());
    bool isNext = way.LeadsToNextStory();
    LocalizedString remark = isNext ? LocalizedString() : way.Remark();
    wayText->object->Parent()->SetActive(isNext || !remark.IsEmpty());
    if (isNext) wayText->SetText(way.chapter->Name());
    if (!remark.IsEmpty()) G::TableLocalization()->SetStringFormat(wayText, remark);
}

void UIPanelMainMenuNew::UpdateShopOffer() {
    auto forOnce = G::GameItem().GetGameItemByCurrencyType(CurrencyType::OneTimeOffer);
    bool isNew = std::any_of(forOnce.begin(), forOnce.end(),
                             [](const GameItem* item) { return item->TotalBought() == 0; });
    bool isOffered = isNew || !G::GameItem().GetGameItemByCurrencyType(CurrencyType::SpecialOffer).empty();
    nonStandardOfferButton->object->SetActive(isOffered);
}

void UIPanelMainMenuNew::UpdateChapterNavigationButton() {
    prevChapterID = G::Chapter().PreviousVisibleChapter();
    nextChapterID = G::Chapter().NextVisibleChapter();
    prevChapterButton->object->SetActive(prevChapterID > 0);
    nextChapterButton->object->SetActive(nextChapterID > 0);
}

void UIPanelMainMenuNew::OnNewsDisplayed() {
    newsNotif->SetUnread(G::News().TotalUnread());
}

Routine UIPanelMainMenuNew::FollowWhatWaits() {
    while (true) {
        co_await WaitReal(0.5_s);
        UpdateAbilityStatus();
        contentsNotif->SetUnread(UIPopupContents::UnreadSideStories());
    }
}

// Those of the workshop that its button opens.
void UIPanelMainMenuNew::UpdateAbilityStatus() {
    const Chapter* played = WayOn::Find().FindLevelsBeside();
    int chapter = played ? played->ID() : G::UI()->currentChapterID;
    size_t waiting = G::AbilityManager().GetUpgrades(chapter, TimerState::Finished).size() +
                     UIPanelTechUpgrade::HasGift(chapter);
    if (waiting > 0) availableTechUpgradeText->SetText(std::to_string(waiting));
    techUpgradeActiveIconGO->SetActive(waiting > 0);

    const Ability* running = G::AbilityManager().GetAbilityShortestTimeUpgrade(chapter);
    techUpgradeTimerText->object->SetActive(running);
    techUpgradeBackground->SetEnabled(running);
    if (running)
        techUpgradeTimerText->SetText(
            TimeSpanExtensions::ToHHMMSSFormat(running->timerUpgrading.TimeRemaining()));
}

// ---- Its buttons

void UIPanelMainMenuNew::BindButtons() {
    playButton->OnClick += {this, &UIPanelMainMenuNew::GoOn};
    contentsButton->OnClick += [] { G::Popup()->AddToPriorityPopup("UIPopupContents"); };
    mapButton->OnClick += [] { G::Popup()->ShowMapPanel(); };
    techUpgradeButton->OnClick += {this, &UIPanelMainMenuNew::OpenWorkshop};
    goldenTicketButton->OnClick += [] { G::Popup()->ShowGoldenTicketPopup(); };
    ladderButton->OnClick += {this, OpenPlayedLadder};
    prevChapterButton->OnClick += {this, [this] { TurnTo(prevChapterID); }};
    nextChapterButton->OnClick += {this, [this] { TurnTo(nextChapterID); }};
    castButton->OnClick += {this, [this] { LeaveFor(StateMenu::characterGallery); }};
    awardsButton->OnClick += {this, [this] { LeaveFor(StateMenu::characterAward); }};
    newsButton->OnClick += {this, &UIPanelMainMenuNew::OpenNews};
    nonStandardOfferButton->OnClick += {this, &UIPanelMainMenuNew::OpenOffers};
    watchAdsVivuzivButton->OnClick += {this, &UIPanelMainMenuNew::OnClickWatchAdsVivuzivButton};
}

void UIPanelMainMenuNew::TurnTo(int chapterID) {
    if (G::Chapter().GoToChapter(chapterID)) Show();
}

void UIPanelMainMenuNew::GoOn() {
    const Chapter* shown = G::Chapter().CurrentChapter();
    WayOn::Find().Follow();
    if (G::Chapter().CurrentChapter() != shown && G::UI()->targetStateMenu == StateMenu::home) Show();
}

// Each chapter has its own: that of the levels which are played.
void UIPanelMainMenuNew::OpenWorkshop() {
    int shown = G::Chapter().CurrentChapter()->ID();
    WayOn::TurnToLevels();
    G::Popup()->AddToPriorityPopup("UIPanelTechUpgrade", {this, [this, shown] { TurnTo(shown); }});
}

void UIPanelMainMenuNew::OpenNews() {
    if (!G::UI()->IsBlocked() && !isAnimating) ::OpenNews();
}

void UIPanelMainMenuNew::LeaveFor(StateMenu state) {
    if (!G::UI()->IsBlocked() && !isAnimating) G::UI()->ChangeState(state);
}

void UIPanelMainMenuNew::OpenOffers() {
    if (UIStatus* status = G::StatusBar()) status->panelGameShopNew->ShowNonStandard();
}

void UIPanelMainMenuNew::ButtonPressedGame() {
    if (G::UI()->IsBlocked() || isAnimating) return;
    G::UI()->isStoryMode = false;
    GotoPanel(PanelMenuType::chapter);
}

void UIPanelMainMenuNew::ButtonPressedPlayMiniGame() {
    auto latest = G::Data().UserData->GetLatestLevel(G::UI()->currentChapterID);
    G::Popup()->ShowPopupChapterMenuSwitch(false, latest);
}
