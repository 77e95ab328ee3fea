/*
 * Runs the story menu as two panels, a list of stories and a page about one of them, with its
 * rating. ChangeState is the single way between them: it fades the old panel out, then Open fades
 * the new one in, and requests in between are dropped. Pressing a story stores it in _storyToPlay,
 * on which the page, its rating and its play button all rely. Ratings travel through the story
 * manager, and answers are matched against that story before they are shown.
 */
#include "story/screens/UIStoryMenu.h"

#include <algorithm>
#include <regex>
#include <utility>

#include "accounts/TrackingManager.h"
#include "accounts/news/NewsManager.h"
#include "backend/records/RateRequests.h"
#include "core/engine/GameEngine.h"
#include "economy/shop/GameItemBundleManager.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialType.h"
#include "platform/app/Application.h"
#include "platform/app/Device.h"
#include "platform/text/Format.h"
#include "platform/text/ReplaceAll.h"
#include "saves/SaveDataManager.h"
#include "story/managers/StoryManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/framework/UIAnimation.h"

REGISTER_CLASS(UIStoryMenu)

// Those who were here before the release, with a version such as "1.0.7", are remembered.
static void NoteBetaPlayer() {
    // The second part of the version must be exactly 0: "1.0" and "1.0.7" match, "1.2.0" and
    // "1.05" do not. The mark is never taken back here, so it outlasts an update.
    if (std::regex_match(Application::Version(), std::regex(R"([^.]*\.0(\..*)?)")))
        G::Save().SetInteger("isBetaPlayer", 1);
}

void UIStoryMenu::Awake() {
    BindButtons();
    _poolButtonStory.Init("Button Story", buttonStory, _containerListStory, 3);
    // Both panels start transparent and inactive, ready for the fade in Open.
    for (CanvasGroup* panel : {_panelListStory.Get(), _panelSynopsys.Get()}) {
        panel->alpha = 0;
        panel->object->SetActive(false);
    }
    NoteBetaPlayer();
}

void UIStoryMenu::OnEnable() {
    G::News().OnNewsDisplayed += {this, &UIStoryMenu::OnNewsDisplayed};
    G::Story().OnRate += {this, &UIStoryMenu::onRate};
}

void UIStoryMenu::OnDisable() {
    G::News().OnNewsDisplayed -= {this, &UIStoryMenu::OnNewsDisplayed};
    G::Story().OnRate -= {this, &UIStoryMenu::onRate};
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
    // Has the list built anew from the current stories. Coming back from a story's page leaves the
    // flag set and keeps the buttons.
    _isStoryListLoaded = false;
    OnNewsDisplayed();
    G::UI()->UpdatePanelStatusPlayer();
    G::UI()->ShowGameItemBundle(G::GameItemBundle().currentGameItemBundle);
    ChangeState(PanelState::ListStory);
}

void UIStoryMenu::OnNewsDisplayed() {
    newsNotif->SetUnread(G::News().TotalUnread());
}

// ---- From one panel to the other

void UIStoryMenu::ChangeState(PanelState state) {
    // A request during a fade is dropped, not queued.
    if (_isAnimating) return;
    // From the list to a page this runs twice. The first pass fades out the list and returns; the
    // callback clears _currentPanel and calls again, and that pass skips this block and opens the
    // page. At the very first call there is no panel to fade.
    if (state != _currentState && _currentPanel) {
        _isAnimating = true;
        auto goOn = [this, state] {
            // Must be cleared before the call below, which would otherwise be refused.
            _isAnimating = false;
            _currentPanel->object->SetActive(false);
            _currentPanel = nullptr;
            ChangeState(state);
        };
        UIAnimation::FadeOutRelative(_currentPanel, {this, goOn});
        return;
    }
    _currentState = state;
    if (state == PanelState::ListStory) showStoryList();
    if (state == PanelState::Synopsis) ShowSynopsis();
}

void UIStoryMenu::Open(CanvasGroup* panel) {
    _currentPanel = panel;
    panel->object->SetActive(true);
    // After the button that leads home, which takes the key as it appears.
    G::UI()->UpdateAndroidBackButton({this, &UIStoryMenu::AndroidBackButton});
    // Blocks ChangeState until the panel is fully visible.
    _isAnimating = true;
    UIAnimation::FadeInRelative(panel, {this, [this] { _isAnimating = false; }});
}

// ---- The shelf

void UIStoryMenu::showStoryList() {
    Open(_panelListStory);
    G::Popup()->floatingMainMenu->OnChangeState(G::UI()->currentStateMenu);
    if (std::exchange(_isStoryListLoaded, true)) return;
    // Buttons from an earlier build go back first, so that no story appears twice.
    _poolButtonStory.KillAll();
    for (const auto& story : G::Story().Stories) {
        ButtonStory* button = _poolButtonStory.GetNewObject();
        button->object->SetActive(true);
        button->Init(story.get(), {this, &UIStoryMenu::ShowStorySynopsis});
    }
}

void UIStoryMenu::ShowStorySynopsis(int storyID) {
    CDebug::Log("ShowStorySynopsis ID ", storyID);
    Story* story = G::Story().GetStory(storyID);
    // An unknown ID leaves the list as it is.
    if (!story) return;
    // Has to be set before the state changes, since ShowSynopsis uses it without a check.
    _storyToPlay = story;
    _buttonPromotion->object->SetActive(!story->PromotionUrl().empty());
    // A "{0}" in the promotion text stands for the link.
    _textPromotion->SetText(ReplaceAll(story->PromotionText(), "{0}", story->PromotionUrl()));
    ChangeState(PanelState::Synopsis);
}

// ---- The page about a story

void UIStoryMenu::ShowSynopsis() {
    Open(_panelSynopsys);
    G::Popup()->floatingMainMenu->OnChangeState(StateMenu::storySynopsis);
    const Story& story = *_storyToPlay;
    // The page may still be scrolled from the story shown before.
    _contentSynopsys->SetAnchoredPosition({});
    FetchPicture(_imageSynopsys, story.HeaderImageName(), _iconLoadingSynopsisHeader, "", 0_s);
    textName->SetText(story.Name());
    _textSynopsys->SetText(story.Synopsis());
    _buttonPlayStory->interactable = story.IsAvailable();
    _textPlay->SetText(story.IsAvailable() ? "UILoadingInitial_Play" : "ButtonStory_ComingSoon");
    panelRatingGO->SetActive(story.IsAvailable());
    textStartTime->object->SetActive(!story.IsAvailable());
    textStartTime->SetText(story.StartTimeLabel());
    // Clears the stars and the average of the previous story until the answer arrives.
    // isChoosingStars must be false by then, or ShowRate would leave out the player's own rating.
    UpdateRate(0);
    _textAveRate->object->SetActive(false);
    isChoosingStars = false;
    FetchAndUpdateStoryRate();
}

void UIStoryMenu::HideStorySynopsis() {
    if (!G::UI()->IsBlocked()) ChangeState(PanelState::ListStory);
}

// ---- What readers think of it

void UIStoryMenu::FetchAndUpdateStoryRate() {
    G::Story().FetchStoryRate(_storyToPlay->ID(), {this, &UIStoryMenu::ShowRate});
}

// The player may be reading about another story by now, or press the stars already.
void UIStoryMenu::ShowRate(const StoryRate& response) {
    if (!_storyToPlay || response.StoryId != _storyToPlay->ID()) return;
    if (!isChoosingStars) UpdateRate(response.UserRate);
    // A rate of 0 hides the average; 4.5 reads "4.50/5".
    _textAveRate->object->SetActive(response.Rate > 0);
    _textAveRate->SetText(FormatNumber(response.Rate, "f2") + "/5");
}

void UIStoryMenu::UpdateRate(double value) {
    currentStoryRate = value;
    _buttonRateStory->interactable = value > 0;
    // Each star takes up to 1 of the value, in child order: 3.5 fills three stars, half of the
    // fourth and none of the fifth. Below 0 the clamp keeps the rest empty.
    for (SceneObject* star : _containerStar->ChildList()) {
        star->GetComponent<Image>()->fillAmount = float(std::clamp(value, 0.0, 1.0));
        value -= 1;
    }
}

void UIStoryMenu::ButtonPressedStar(int stars) {
    // Keeps a late answer in ShowRate from overwriting the choice. The rating itself is sent only
    // by ProceedRating.
    isChoosingStars = true;
    UpdateRate(stars);
    G::Tracking()->DoTrack("UIStoryRateTapped", {{"StoryId", _storyToPlay->ID()}});
}

void UIStoryMenu::ButtonPressedRate() {
    // The rating is not sent here: ProceedRating is handed to the tutorial as its callback.
    G::Popup()->ShowTutorial(TutorialType::TutorialStory_PreStoryRate, {},
                             {this, &UIStoryMenu::ProceedRating});
}

void UIStoryMenu::ProceedRating() {
    G::Story().Rate(_storyToPlay, currentStoryRate);
}

void UIStoryMenu::onRate(Story* story, double sent, bool success) {
    // After a failure the chosen stars stay, so the player can press the button again. Results for
    // another story are ignored.
    if (!success || !_storyToPlay || story != _storyToPlay) return;
    isChoosingStars = false;
    UpdateRate(sent);
    // The average now includes a new rating, so it is asked for again.
    FetchAndUpdateStoryRate();
}

// ---- Its buttons

void UIStoryMenu::BindButtons() {
    // Checks for a blocked UI at each press, not when the button is bound. The action is copied
    // into the handler, as the parameter is gone by then.
    auto on = [this](Button* button, std::function<void()> action) {
        button->OnClick += {this, [action] {
                                if (!G::UI()->IsBlocked()) action();
                            }};
    };
    on(_buttonNews, OpenNews);
    on(_buttonInviteFriends, [] { G::Popup()->ShowInviteAffiliatePopup(); });
    on(_buttonPlayStory, [this] { ButtonPressedPlayStory(); });
    on(_buttonCloseSynopsys, [this] { HideStorySynopsis(); });
    on(_buttonPromotion, [this] { Device::OpenLink(_storyToPlay->PromotionUrl()); });
    on(_buttonRateStory, [this] { ButtonPressedRate(); });
    // Index 0 gives one star, index 4 five.
    for (int i = 0; i < int(_buttonRateStars.size()); ++i)
        on(_buttonRateStars[size_t(i)], [this, i] { ButtonPressedStar(i + 1); });
}

void UIStoryMenu::ButtonPressedPlayStory() {
    // The state change starts the loading, so the ID has to be in place first.
    G::UI()->loadStoryID = _storyToPlay->ID();
    G::UI()->ChangeState(StateMenu::loadingStory);
}

void UIStoryMenu::AndroidBackButton() {
    // Back leads from the page to the list, and from the list to the question about quitting.
    if (_panelSynopsys->object->IsActive())
        HideStorySynopsis();
    else
        G::Engine()->Quit("UIPopupConfirmation_QuitGame_Desc");
}
