#include "story/screens/UIStoryMenu.h"

#include <algorithm>
#include <regex>

#include "accounts/NewsManager.h"
#include "accounts/TrackingManager.h"
#include "backend/records/RateRequests.h"
#include "core/engine/GameEngine.h"
#include "economy/shop/GameItemBundleManager.h"
#include "platform/app/Application.h"
#include "platform/app/Device.h"
#include "platform/text/Format.h"
#include "platform/text/ReplaceAll.h"
#include "saves/SaveDataManager.h"
#include "story/managers/StoryManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/framework/UIAnimation.h"
#include "ui/framework/UIManager.h"
#include "ui/menus/Doors.h"
#include "ui/menus/UIPanelFloatingMainMenu.h"
#include "ui/popups/UIPopupManager.h"
#include "ui/tutorial/TutorialManager.h"

REGISTER_CLASS(UIStoryMenu)

// Those who were here before the release, with a version such as "1.0.7", are remembered.
static void NoteBetaPlayer() {
    if (std::regex_match(Application::Version(), std::regex(R"([^.]*\.0(\..*)?)")))
        G::Save().SetInteger("isBetaPlayer", 1);
}

void UIStoryMenu::Awake() {
    BindButtons();
    pool.Init("Button Story", buttonStory, containerListStory, 3);
    for (CanvasGroup* panel : {panelListStory.Get(), panelSynopsis.Get()}) {
        panel->alpha = 0;
        panel->object->SetActive(false);
    }
    NoteBetaPlayer();
}

void UIStoryMenu::OnEnable() {
    G::Story().OnRate += {this, &UIStoryMenu::OnRate};
}

void UIStoryMenu::OnDisable() {
    G::Story().OnRate -= {this, &UIStoryMenu::OnRate};
}

void UIStoryMenu::Start() {
    G::Popup()->ShowFloatingMainMenu();
    if (UIPanelFloatingMainMenu* floating = G::Popup()->floatingMainMenu) {
        floating->OnChangeState(G::UI()->currentStateMenu);
        floating->panelStatus->UpdateUI();
    }
    Show();
}

void UIStoryMenu::Show() {
    object->SetActive(true);
    newsNotif->SetUnread(G::News().TotalUnread);
    G::UI()->UpdatePanelStatusPlayer();
    G::UI()->ShowGameItemBundle(G::GameItemBundle().currentGameItemBundle);
    ChangeState(PanelState::ListStory);
}

// ---- From one panel to the other

void UIStoryMenu::ChangeState(PanelState state) {
    if (isAnimating) return;
    if (state != currentState && currentPanel) {
        isAnimating = true;
        auto goOn = [this, state] {
            isAnimating = false;
            currentPanel->object->SetActive(false);
            currentPanel = nullptr;
            ChangeState(state);
        };
        UIAnimation::FadeOutRelative(currentPanel, {this, goOn});
        return;
    }
    currentState = state;
    if (state == PanelState::ListStory) ShowStoryList();
    if (state == PanelState::Synopsis) ShowSynopsis();
}

void UIStoryMenu::Open(CanvasGroup* panel) {
    currentPanel = panel;
    panel->object->SetActive(true);
    // After the button that leads home, which takes the key as it appears.
    G::UI()->UpdateAndroidBackButton({this, &UIStoryMenu::AndroidBackButton});
    isAnimating = true;
    UIAnimation::FadeInRelative(panel, {this, [this] { isAnimating = false; }});
}

// ---- The shelf

void UIStoryMenu::ShowStoryList() {
    Open(panelListStory);
    G::Popup()->floatingMainMenu->OnChangeState(G::UI()->currentStateMenu);
    pool.KillAll();
    for (const auto& story : G::Story().Stories) {
        ButtonStory* button = pool.GetNewObject();
        button->object->SetActive(true);
        button->Init(story.get(), {this, &UIStoryMenu::ShowStorySynopsis});
    }
}

void UIStoryMenu::ShowStorySynopsis(int storyID) {
    CDebug::Log("ShowStorySynopsis ID ", storyID);
    Story* story = G::Story().GetStory(storyID);
    if (!story || isAnimating) return;
    storyToPlay = story;
    ChangeState(PanelState::Synopsis);
}

// ---- The page about a story

void UIStoryMenu::ShowSynopsis() {
    Open(panelSynopsis);
    G::Popup()->floatingMainMenu->OnChangeState(StateMenu::storySynopsis);
    const Story& story = *storyToPlay;
    contentSynopsis->SetAnchoredPosition({});
    FetchPicture(imageSynopsis, story.HeaderImageName(), iconLoadingSynopsisHeader);
    textName->SetText(story.Name());
    textSynopsis->SetText(story.Synopsis());
    bool hasPromotion = !story.PromotionUrl().empty();
    buttonPromotion->object->SetActive(hasPromotion);
    textPromotion->object->SetActive(hasPromotion);
    if (hasPromotion) textPromotion->SetText(ReplaceAll(story.PromotionText(), "{0}", story.PromotionUrl()));

    buttonPlayStory->interactable = story.IsAvailable();
    textPlay->SetText(story.IsAvailable() ? "UIStoryMenu_Play" : "ButtonStory_ComingSoon");
    panelRating->SetActive(story.IsAvailable());
    textStartTime->object->SetActive(!story.IsAvailable());
    textStartTime->SetText(story.StartTimeLabel());
    UpdateRate(0);
    textAveRate->object->SetActive(false);
    isChoosingStars = false;
    FetchAndUpdateStoryRate();
}

void UIStoryMenu::HideStorySynopsis() {
    if (!G::UI()->IsBlocked()) ChangeState(PanelState::ListStory);
}

// ---- What readers think of it

void UIStoryMenu::FetchAndUpdateStoryRate() {
    G::Story().FetchStoryRate(storyToPlay->ID(), {this, &UIStoryMenu::ShowRate});
}

// The player may be reading about another story by now, or press the stars already.
void UIStoryMenu::ShowRate(const StoryRate& answer) {
    if (!storyToPlay || answer.StoryId != storyToPlay->ID()) return;
    if (!isChoosingStars) UpdateRate(answer.UserRate);
    textAveRate->object->SetActive(answer.Rate > 0);
    textAveRate->SetText(FormatNumber(answer.Rate, "f2") + "/5");
}

void UIStoryMenu::UpdateRate(double value) {
    currentStoryRate = value;
    buttonRateStory->interactable = value > 0;
    for (SceneObject* star : containerStar->ChildList()) {
        star->GetComponent<Image>()->fillAmount = float(std::clamp(value, 0.0, 1.0));
        value -= 1;
    }
}

void UIStoryMenu::ButtonPressedStar(int stars) {
    isChoosingStars = true;
    UpdateRate(stars);
    G::Tracking()->DoTrack("UIStoryRateTapped", {{"StoryId", storyToPlay->ID()}});
}

void UIStoryMenu::ButtonPressedRate() {
    if (G::Tutorial().CheckTutorialIsAvailable(TutorialType::TutorialStory_PreStoryRate))
        G::Popup()->ShowTutorial(TutorialType::TutorialStory_PreStoryRate, {},
                                 {this, &UIStoryMenu::ProceedRating});
    else
        ProceedRating();
}

void UIStoryMenu::ProceedRating() {
    G::Story().Rate(storyToPlay, currentStoryRate);
}

void UIStoryMenu::OnRate(Story* story, double sent, bool success) {
    if (!success || !storyToPlay || story != storyToPlay) return;
    isChoosingStars = false;
    UpdateRate(sent);
    FetchAndUpdateStoryRate();
}

// ---- Its buttons

void UIStoryMenu::BindButtons() {
    auto on = [this](Button* button, std::function<void()> action) {
        button->OnClick += {this, [action] {
                                if (!G::UI()->IsBlocked()) action();
                            }};
    };
    on(buttonNews, ShowPopupOnDevelopment);
    on(buttonInviteFriends,
       [] { OpenDoor("UIPopupInviteAffiliate", &UIPopupManager::ShowInviteAffiliatePopup); });
    on(buttonPlayStory, [this] { ButtonPressedPlayStory(); });
    on(buttonCloseSynopsis, [this] { HideStorySynopsis(); });
    on(buttonPromotion, [this] { Device::OpenLink(storyToPlay->PromotionUrl()); });
    on(buttonRateStory, [this] { ButtonPressedRate(); });
    for (int i = 0; i < int(buttonRateStars.size()); ++i)
        on(buttonRateStars[size_t(i)], [this, i] { ButtonPressedStar(i + 1); });
}

void UIStoryMenu::ButtonPressedPlayStory() {
    G::UI()->loadStoryID = storyToPlay->ID();
    G::UI()->ChangeState(StateMenu::loadingStory);
}

void UIStoryMenu::AndroidBackButton() {
    if (panelSynopsis->object->IsActive())
        HideStorySynopsis();
    else
        G::Engine()->Quit("Quit the app?");
}
