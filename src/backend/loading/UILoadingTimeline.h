#pragma once

#include "backend/loading/UILoading.h"
#include "platform/ui/Button.h"

class UIStoryTimeline;

// Lies over the timeline of the current story until everything for it is there.
class UILoadingTimeline : public UILoading {
public:
    CLASS(UILoadingTimeline, UILoading)
    FIELDS(panelLoading, panelProgress, timeline, imageStoryBackground, imageStoryBackgroundTitle, buttonPlay,
           buttonShare, textButtonPlay, textDisclaimer)
    MEMBER_ENUM(LoadingState, none, start, initialData, storyData, loadingData, done)

    void Init() override;
    void LoadingPanel(bool isLoading);  // covers or uncovers the timeline
    void ButtonPressedPlay() { LoadingPanel(false); }
    void ClickShare();

    Ref<CanvasGroup> panelLoading;   // fades when the story's pictures are there;
    Ref<CanvasGroup> panelProgress;  // the bar and the buttons stay until the end
    Ref<UIStoryTimeline> timeline;
    Ref<Image> imageStoryBackground, imageStoryBackgroundTitle;
    Ref<Button> buttonPlay, buttonShare;
    Ref<Text> textButtonPlay;
    Ref<Text> textDisclaimer;  // shown once a story

protected:
    void Awake() override;
    void OnEnable() override;
    void Start() override { OnInitialized(); }
    void OnDownloadError(std::string value) override;
    void OnAllDownloadCompleted(DownloadJob& job) override;

private:
    void OnInitialized();
    void ShowDisclaimerOnce();
    void CheckLoadingState();
    void DownloadInitialData();
    Routine SetBackgroundStory();
    void FetchInto(Ref<Image> image, const std::string& sprite);
    void DownloadStoryData();
    Routine GameLoading();
    Routine GameReady();

    LoadingState _loadingState = LoadingState::none;
    int _storyID = 0;
    int _fetchedSprites = 0;
};
