#pragma once

#include "loading/UILoadingStoryBase.h"

class UIStoryTimeline;

// Lies over the timeline of the current story until everything for it is there.
class UILoadingTimeline : public UILoadingStoryBase {
public:
    CLASS(UILoadingTimeline, UILoadingStoryBase)
    FIELDS(panelLoading, panelStory, panelProgress, textStoryTitle, timeline)
    MEMBER_ENUM(LoadingState, none, start, initialData, storyData, loadingData, done)

    void Init() override;
    void LoadingPanel(bool isLoading);  // covers or uncovers the timeline
    void ButtonPressedPlay() override { LoadingPanel(false); }
    void ClickShare() override;

    Ref<CanvasGroup> panelLoading;               // fades when the story's pictures are there;
    Ref<CanvasGroup> panelStory, panelProgress;  // these, the bar and the buttons stay until the end
    Ref<Text> textStoryTitle;
    Ref<UIStoryTimeline> timeline;

protected:
    void OnDownloadError(std::string value) override;
    void CheckLoadingState() override;

private:
    void ShowDisclaimerOnce();
    void DownloadInitialData();
    Routine SetBackgroundStory();
    void FetchInto(Ref<Image> image, const std::string& sprite);
    void DownloadStoryData();
    void GameLoading();
    Routine GameReady();

    LoadingState _loadingState = LoadingState::none;
    int _fetchedSprites = 0;
};
