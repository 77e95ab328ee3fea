#pragma once

#include "platform/object/ObjectPool.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/Toggle.h"
#include "story/screens/StoryTimeline.h"

// What happened before the current story, told over a tall picture that follows the list more slowly; and on
// a second tab, what the story is about.
class UIStoryTimeline : public Component {
public:
    CLASS(UIStoryTimeline, Component)
    FIELDS(storyTimeline, container, imageBackground, panelLoading, canvas, timelineScrollview,
           toggleStoryBackground, toggleStorySynopsis, closeButton, textSynopsis, imageContentSynopsis,
           iconLoadingSynopsisHeader, canvasGroupStoryBackground, canvasGroupSynopsis)

    void InitStoryBackground();  // once everything for it has been downloaded
    void UI_Exit();

    Ref<StoryTimeline> storyTimeline;  // template
    Ref<SceneObject> container;
    Ref<Image> imageBackground;
    Ref<CanvasGroup> panelLoading;  // over everything until the picture is there
    Ref<Canvas> canvas;
    Ref<ScrollView> timelineScrollview;
    Ref<Toggle> toggleStoryBackground, toggleStorySynopsis;
    Ref<Button> closeButton;
    Ref<Text> textSynopsis;
    Ref<Image> imageContentSynopsis;
    Ref<SceneObject> iconLoadingSynopsisHeader;
    Ref<CanvasGroup> canvasGroupStoryBackground, canvasGroupSynopsis;  // the pages of the tabs

protected:
    void Awake() override;
    void Start() override;
    void LateUpdate() override;

private:
    void InitStorySynopsis();
    void ShowPicture(std::shared_ptr<Sprite> picture);
    Routine OpenPage(Ref<CanvasGroup> page);
    void ToggleInteractable(bool interactable);

    int storyID = 0;
    ObjectPool<StoryTimeline> pool;
    Ref<CanvasGroup> activePage;
};
