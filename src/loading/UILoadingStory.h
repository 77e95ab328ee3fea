#pragma once

#include "loading/UILoadingStoryBase.h"

// Fetches the story that the player has chosen, opens it, and leads into its first dialogue; home when that
// was played before.
class UILoadingStory : public UILoadingStoryBase {
public:
    CLASS(UILoadingStory, UILoadingStoryBase)
    FIELDS(progressBar, panelLoading, panelThornwake, buttonClose)
    MEMBER_ENUM(LoadingState, none, start, downloadInitialData, loadingInitialData, downloadStoryData,
                loadingData, done)

    void Init() override;
    void ButtonPressedPlay() override;
    void ButtonPressedClose();
    void ClickShare() override;

    Ref<SceneObject> progressBar;
    Ref<CanvasGroup> panelLoading;    // until the story has started,
    Ref<CanvasGroup> panelThornwake;  // and from then on
    Ref<Button> buttonClose;

protected:
    void Awake() override;
    void OnDownloadError(std::string value) override;
    void CheckLoadingState() override;

private:
    void DownloadInitialData();
    Routine GameLoadingInitialData();
    void OnLoadAllAtlasFinished();
    void SetBackgroundStory();
    void DownloadStoryData();
    Routine GameReady();
    void OnTakeScreenshotComplete(bool success);

    LoadingState _loadingState = LoadingState::none;
};
