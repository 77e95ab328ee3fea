#pragma once

#include "platform/object/ObjectPool.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/Toggle.h"
#include "story/screens/StoryTimeline.h"

// What happened before the current story, told over a tall picture that follows the list more slowly
// (parallax); and on a second tab, what the story is about.
class UIStoryTimeline : public Component {
public:
    CLASS(UIStoryTimeline, Component)
    FIELDS(storyTimeline, Container, _imageBackground, _panelLoading, _canvas, _timelineScrollview,
           _toggleStoryBackground, _toggleStorySynopsis, closeButton, _textSynopsis, _imageContentSynopsis,
           _iconLoadingSynopsisHeader, _canvasGroupStoryBackground, _canvasGroupSynopsis, _fadeDuration)

    void InitStoryBackground();  // once everything for it has been downloaded
    void UI_Exit();

    Ref<StoryTimeline> storyTimeline;  // template
    Ref<SceneObject> Container;
    Ref<Image> _imageBackground;
    Ref<CanvasGroup> _panelLoading;  // over everything until the picture is there
    Ref<Canvas> _canvas;
    Ref<ScrollView> _timelineScrollview;
    Ref<Toggle> _toggleStoryBackground, _toggleStorySynopsis;
    Ref<Button> closeButton;
    Ref<Text> _textSynopsis;
    Ref<Image> _imageContentSynopsis;
    Ref<SceneObject> _iconLoadingSynopsisHeader;
    Ref<CanvasGroup> _canvasGroupStoryBackground, _canvasGroupSynopsis;  // the pages of the tabs
    float _fadeDuration = 0.5f;  // of the page that is left, in seconds

protected:
    void Awake() override;
    void Start() override;
    void LateUpdate() override;

private:
    void InitStorySynopsis();
    void ShowPicture(std::shared_ptr<Sprite> picture);
    Routine OpenPage(Ref<CanvasGroup> page);
    void ToggleInteractable(bool interactable);

    int _storyID = 0;
    ObjectPool<StoryTimeline> _poolTimeline;
    Ref<CanvasGroup> _activeCanvasGroup;
};
