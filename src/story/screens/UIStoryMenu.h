#pragma once

#include "platform/object/ObjectPool.h"
#include "platform/ui/Canvas.h"
#include "story/screens/ButtonStory.h"
#include "ui/framework/NotifBadge.h"

struct StoryRate;

// The screen on which the player takes a story: a shelf with all of them, and a page about the one that was
// pressed, with what its readers think of it.
class UIStoryMenu : public Component {
public:
    CLASS(UIStoryMenu, Component)
    FIELDS(buttonStory, _panelListStory, _containerListStory, _buttonNews, _buttonInviteFriends, newsNotif,
           _panelSynopsys, _iconLoadingSynopsisHeader, panelRatingGO, _containerStar, _contentSynopsys,
           _imageSynopsys, textName, _textPlay, _textSynopsys, _textPromotion, _textAveRate, textStartTime,
           _buttonPromotion, _buttonPlayStory, _buttonCloseSynopsys, _buttonRateStory, _buttonRateStars)
    MEMBER_ENUM(PanelState, None, Synopsis, ListStory)

    void Show();
    void ChangeState(PanelState state);  // refused while a panel fades
    void ShowStorySynopsis(int storyID);
    void HideStorySynopsis();

    // ---- The shelf
    Ref<ButtonStory> buttonStory;  // template
    Ref<CanvasGroup> _panelListStory;
    Ref<SceneObject> _containerListStory;
    Ref<Button> _buttonNews, _buttonInviteFriends;
    Ref<UnreadBadge> newsNotif;

    // ---- The page about one
    Ref<CanvasGroup> _panelSynopsys;
    Ref<SceneObject> _iconLoadingSynopsisHeader, panelRatingGO, _containerStar, _contentSynopsys;
    Ref<Image> _imageSynopsys;
    Ref<Text> textName, _textPlay, _textSynopsys, _textPromotion, _textAveRate;
    Ref<Text> textStartTime;  // in place of the rating, while nobody can have read it
    Ref<Button> _buttonPromotion, _buttonPlayStory, _buttonCloseSynopsys, _buttonRateStory;
    std::vector<Ref<Button>> _buttonRateStars;  // the first one gives one star

protected:
    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

private:
    void BindButtons();
    void Open(CanvasGroup* panel);
    void showStoryList();
    void OnNewsDisplayed();
    void ShowSynopsis();

    // ---- What readers think of it
    void FetchAndUpdateStoryRate();
    void ShowRate(const StoryRate& response);
    void UpdateRate(double value);  // fills the stars
    void ButtonPressedStar(int stars);
    void ButtonPressedRate();
    void ProceedRating();
    void onRate(Story* story, double sent, bool success);

    void ButtonPressedPlayStory();
    void AndroidBackButton();

    ObjectPool<ButtonStory> _poolButtonStory;
    Ref<Story> _storyToPlay;  // the one that the page is about
    bool _isAnimating = false;
    bool _isStoryListLoaded = false;
    Ref<CanvasGroup> _currentPanel;
    PanelState _currentState = PanelState::None;
    double currentStoryRate = 0;   // on the stars
    bool isChoosingStars = false;  // and not sent yet
};
