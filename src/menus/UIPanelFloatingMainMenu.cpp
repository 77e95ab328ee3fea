/*
 * Runs the strip that floats above the menu scenes and the return reward for players who were
 * away. Init subscribes to the UI manager's state changes, and OnChangeState then puts the strip
 * into the form each scene needs, with Show as the full form from which the story scenes take
 * parts away. The button slides the strip out and in, guarded by isAnimating and isHidingMenu,
 * which StopSliding resets when a scene change cuts in. ShowToTop and StepBack move the whole menu
 * above or below its siblings as panels open and close.
 */
#include "menus/UIPanelFloatingMainMenu.h"

#include "accounts/TrackingManager.h"
#include "accounts/news/UIPanelNews.h"
#include "audio/jukebox/UIPanelMusicJukeBox.h"
#include "core/engine/EventQueueEngine.h"
#include "core/util/ODateTime.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/UIPanelGlobalRewards.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/UITimeTravel.h"

REGISTER_CLASS(UIPanelFloatingMainMenu)

static constexpr Seconds SlideTime = 1_s;
static constexpr int DaysAwayForReward = 3;

void UIPanelFloatingMainMenu::Awake() {
    showHideMenuButton->OnClick += {this, &UIPanelFloatingMainMenu::OnClickShowHideMenuButton};
    imageShareFrame->object->SetActive(false);
    Super::Awake();
}

void UIPanelFloatingMainMenu::Start() {
    CDebug::Log("[UIPanelFloatingMainMenu].startListening");
    G::EventQueue().OnEventCalled += {this, &UIPanelFloatingMainMenu::onEventCalled};
    // Counts runs, as this object is made once in each. The home page waits for a count of 5
    // before it asks for a Facebook like.
    if (G::Player().Initialized()) ++G::Player().Save().NumGamePlayed;
}

void UIPanelFloatingMainMenu::Init() {
    Super::Init();
    if (const auto& atlas = G::UI()->atlasUI) imageShareFrame->sprite = atlas->GetSprite("frame_sharing_ads");
    // Init runs again with each menu scene. Removing the handler first keeps it subscribed once,
    // however often that happens.
    G::UI()->OnChangeStateFinished -= {this, &UIPanelFloatingMainMenu::OnChangeState};
    G::UI()->OnChangeStateFinished += {this, &UIPanelFloatingMainMenu::OnChangeState};
    CheckLastLogin();
}

// ---- Who was away for long

void UIPanelFloatingMainMenu::CheckLastLogin() {
    // While an offered reward is still open, lastLogin is unchanged and would qualify again, so
    // this return prevents a second popup.
    if (!G::Player().Initialized() || IsReturnRewardWaiting()) return;
    int64_t lastLogin = G::Player().Save().lastLogin;
    TimeSpan away = ODateTime::Now() - DateTime(lastLogin);
    // With a limit of 3, a player who was away for 2 days and 20 hours gets nothing, and one who
    // was away for 3 days and an hour gets the popup.
    if (away.TotalDays() >= DaysAwayForReward) {
        // Must be set before the stamp below, which would otherwise overwrite the old time and
        // lose the claim to the reward.
        loginBeforeReward = lastLogin;
        G::Popup()->ShowReturnRewardPopup();
    }
    StampLoginTime();
}

// The popup stamps the time itself once the reward was taken. Should the game end before, the next start
// offers it again.
bool UIPanelFloatingMainMenu::IsReturnRewardWaiting() const {
    // An empty optional equals no number, so nothing counts as waiting until CheckLastLogin has
    // made an offer. Once lastLogin changes, the two differ and normal stamping resumes.
    return loginBeforeReward == G::Player().Save().lastLogin;
}

void UIPanelFloatingMainMenu::StampLoginTime() {
    if (G::Player().Initialized() && !IsReturnRewardWaiting())
        G::Player().Save().lastLogin = ODateTime::Now().ticks;
}

// ---- What it looks like in each scene

void UIPanelFloatingMainMenu::OnChangeState(StateMenu state) {
    // These steps apply to every state. The object is switched on even for states that end in
    // Hide, which turns off only the strip and its button.
    HOResult->Hide();
    object->SetActive(true);
    panelStatus->SetButtonActive(true);
    panelStatus->ShowAutoPlay(false, false);
    switch (state) {
        case StateMenu::storyMenu:
        case StateMenu::home: Show(); break;
        case StateMenu::storyBackground: OnChangeStateToStoryBackground(); break;
        case StateMenu::playDialogue: OnChangeStateToDialogue(); break;
        default: Hide();
    }
    panelStatus->UpdateExtraButton();
    if (state == StateMenu::storyMenu) panelNews->CheckUnreadNewsForFirstTimeOnly();
}

// The story needs the room.
void UIPanelFloatingMainMenu::OnChangeStateToStoryBackground() {
    // Show has to come first: it switches on the three parts that are switched off here.
    Show();
    panelStatus->hiddenForGameShopGO->SetActive(false);
    panelStatus->currencyContainerGO->SetActive(false);
    panelStatus->extraButton->object->SetActive(false);
}

void UIPanelFloatingMainMenu::OnChangeStateToDialogue() {
    OnChangeStateToStoryBackground();
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Brings back one of the parts just hidden, but only in chapters whose ID is above the
    // prologue's. Without a current chapter it stays hidden.
    panelStatus->extraButton->object->SetActive(chapter && chapter->ID() > ChapterManager::PrologueID);
}

void UIPanelFloatingMainMenu::Show() {
    object->SetActive(false);  // the enable hooks of the status bar bring it up to date
    object->SetActive(true);
    ShowLoading(false);
    panelStatus->Reset();
    showHideMenuButton->object->SetActive(false);
    // A slide still running would go on moving the strip after it is placed below, and the end of
    // a hiding slide would switch it off.
    StopSliding();
    // A fade in progress would overwrite the alpha set next.
    Tween::KillAll(panelStatus->canvasGroup);
    panelStatus->canvasGroup->alpha = 1;  // a scene may have faded it out
    mainMenuRT->SetActive(true);
    mainMenuRT->SetAnchoredPosition(showMainMenuPos);

    panelStatus->hiddenForGameShopGO->SetActive(true);
    panelStatus->nonHOMenuGO->SetActive(true);
    panelStatus->hoMenuGO->SetActive(false);
    panelStatus->panelProgressChestRT->SetActive(true);
    panelStatus->currencyContainerGO->SetActive(true);
    panelStatus->extraButton->object->SetActive(true);
    panelStatus->keyButton->object->SetActive(true);

    panelGlobalReward->Init();
    if (panelStatus->panelMusic) panelStatus->panelMusic->initializeListener();
    if (panelStatus->isShowingLevelMenu) panelStatus->OnShowHideLevelMenuPopup(true);
}

// The object itself stays active, because popups can be children of it and would vanish along with
// it.
void UIPanelFloatingMainMenu::Hide() {
    panelStatus->Reset();
    showHideMenuButton->object->SetActive(false);
    StopSliding();
    mainMenuRT->SetActive(false);
}

// ---- The strip slides away and back

void UIPanelFloatingMainMenu::OnClickShowHideMenuButton() {
    // Presses during a slide are dropped, not queued, so isShowMenuOnDialogue keeps matching the
    // direction of the slide.
    if (G::Tutorial().isTutorialRunning() || isHidingMenu || isAnimating) return;

    isShowMenuOnDialogue = !isShowMenuOnDialogue;
    if (isShowMenuOnDialogue) {
        ShowAnimate();
        showHideMenuButtonText->SetText("Hide Menu");
        G::Tracking()->DoTrack("ShowMenuButtonTapped");
    } else {
        // Set before the panels are hidden and held until the slide ends, so the status bar's
        // buttons refuse for the whole time.
        isHidingMenu = true;
        timeTravel->Hide();
        HOResult->Hide();
        HideAnimate();
        showHideMenuButtonText->SetText("Show Menu");
    }
}

void UIPanelFloatingMainMenu::HideMenuOnDialogue() {
    // Goes through the button's handler to keep flag, text and slide in step. The handler's
    // refusals hold here too: during a tutorial or a slide nothing happens.
    if (isShowMenuOnDialogue) OnClickShowHideMenuButton();
}

void UIPanelFloatingMainMenu::ShowAnimate() {
    isAnimating = true;
    // HideAnimate switches the strip off at its end, so it must be on again before it can be seen
    // sliding. With the default positions it moves from y 300 to y -8 within a second.
    mainMenuRT->SetActive(true);
    slide =
        MoveYTo(mainMenuRT, showMainMenuPos.y, SlideTime).OnComplete({this, [this] { isAnimating = false; }});
}

void UIPanelFloatingMainMenu::HideAnimate() {
    isAnimating = true;
    slide = MoveYTo(mainMenuRT, hideMainMenuPos.y, SlideTime).OnComplete({this, [this] {
                                                                              // Only at the end, or the strip would vanish instead
                                                                              // of sliding out.
                                                                              mainMenuRT->SetActive(false);
                                                                              isAnimating = false;
                                                                              isHidingMenu = false;
                                                                          }});
}

void UIPanelFloatingMainMenu::StopSliding() {
    // A slide clears these flags when it completes. One that is cut short needs them cleared here,
    // or the button would go on refusing presses.
    slide.Kill();
    isAnimating = false;
    isHidingMenu = false;
}

// ---- For others

void UIPanelFloatingMainMenu::ShowToTop(SceneObject* panel) {
    // Remembered for StepBack, which leaves the menu on top as long as this panel is active.
    currentOpenPanel = panel;
    G::UI()->RearrangeChildToTop(object);
}

void UIPanelFloatingMainMenu::StepBack() {
    // Called after each popup, though others may still need the strip. Any of them keeps the menu
    // where it is.
    if (HasOpenPanel() || (currentOpenPanel && currentOpenPanel->IsActive())) return;
    // The shop for gems may have opened while another one closed.
    const SceneObject& gems = *panelStatus->panelGameShopNew->object;
    if (gems.IsActive() && gems.Parent() == object->Parent()) return;
    object->SetSiblingIndex(0);
    if (HOResult->object->IsActive()) HOResult->object->SetSiblingIndex(0);  // below the amounts
}

bool UIPanelFloatingMainMenu::HasOpenPanel() const {
    // Popups that are already closing do not count, so the menu can step back while the last one
    // is still on its way out. The list may hold empty references.
    return std::ranges::any_of(G::Popup()->Queue().ListPopupActive, [this](const Ref<UIPopup>& popup) {
        return popup && popup->object->IsActive() && popup->object->Parent() == object && !popup->IsClosing();
    });
}

bool UIPanelFloatingMainMenu::ShowChestReward(const std::string& rewardTemplateId,
                                              std::shared_ptr<LevelMenuChallengeSave> save,
                                              const std::string& color, SceneObject* newParent,
                                              const std::string& title, bool) {
    // The last braces carry the popup's arguments in a fixed order; the empty pair before them
    // stands for no callback.
    return G::Popup()->AddToPriorityPopup("UIPopupChestRewards", {},
                                          {rewardTemplateId, save, color, newParent, title});
}

void UIPanelFloatingMainMenu::onEventCalled(EventItem& item) {
    // The queue reports other events as well, and those must not touch the busy indicator.
    if (item.EventName != "OnProgressStart" && item.EventName != "OnProgressFinish") return;
    bool isBusy = item.EventName == "OnProgressStart";
    CDebug::Log("[UIPanelFloatingMainMenu].Progress ", isBusy ? "Start..." : "Finished...");
    ShowLoading(isBusy);
}
