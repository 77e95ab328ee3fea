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
    FIELDS(buttonStory, panelListStory, containerListStory, buttonNews, buttonInviteFriends, newsNotif,
           panelSynopsis, iconLoadingSynopsisHeader, panelRating, containerStar, contentSynopsis,
           imageSynopsis, textName, textPlay, textSynopsis, textPromotion, textAveRate, textStartTime,
           buttonPromotion, buttonPlayStory, buttonCloseSynopsis, buttonRateStory, buttonRateStars)
    MEMBER_ENUM(PanelState, None, Synopsis, ListStory)

    void Show();
    void ChangeState(PanelState state);  // refused while a panel fades
    void ShowStorySynopsis(int storyID);
    void HideStorySynopsis();

    // ---- The shelf
    Ref<ButtonStory> buttonStory;  // template
    Ref<CanvasGroup> panelListStory;
    Ref<SceneObject> containerListStory;
    Ref<Button> buttonNews, buttonInviteFriends;
    Ref<UnreadBadge> newsNotif;

    // ---- The page about one
    Ref<CanvasGroup> panelSynopsis;
    Ref<SceneObject> iconLoadingSynopsisHeader, panelRating, containerStar, contentSynopsis;
    Ref<Image> imageSynopsis;
    Ref<Text> textName, textPlay, textSynopsis, textPromotion, textAveRate;
    Ref<Text> textStartTime;  // in place of the rating, while nobody can have read it
    Ref<Button> buttonPromotion, buttonPlayStory, buttonCloseSynopsis, buttonRateStory;
    std::vector<Ref<Button>> buttonRateStars;  // the first one gives one star

protected:
    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

private:
    void BindButtons();
    void Open(CanvasGroup* panel);
    void ShowStoryList();
    void ShowSynopsis();

    // ---- What readers think of it
    void FetchAndUpdateStoryRate();
    void ShowRate(const StoryRate& answer);
    void UpdateRate(double value);  // fills the stars
    void ButtonPressedStar(int stars);
    void ButtonPressedRate();
    void ProceedRating();
    void OnRate(Story* story, double sent, bool success);

    void ButtonPressedPlayStory();
    void AndroidBackButton();

    ObjectPool<ButtonStory> pool;
    Ref<Story> storyToPlay;  // the one that the page is about
    bool isAnimating = false;
    Ref<CanvasGroup> currentPanel;
    PanelState currentState = PanelState::None;
    double currentStoryRate = 0;   // on the stars
    bool isChoosingStars = false;  // and not sent yet
};
