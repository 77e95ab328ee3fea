#pragma once

#include "backend/loading/UILoading.h"
#include "platform/ui/Button.h"

// Fetches the story that the player has chosen, opens it, and leads into its first dialogue; home when that
// was played before.
class UILoadingStory : public UILoading {
public:
    CLASS(UILoadingStory, UILoading)
    FIELDS(progressBar, panelLoading, panelThornwake, imageStoryBackground, imageStoryBackgroundTitle,
           buttonPlay, buttonShare, buttonClose, textButtonPlay, textDisclaimer)
    MEMBER_ENUM(LoadingState, none, start, downloadInitialData, loadingInitialData, downloadStoryData,
                loadingData, done)

    void Init() override;
    void ButtonPressedPlay();
    void ButtonPressedClose();
    void ClickShare();

    Ref<SceneObject> progressBar;
    Ref<CanvasGroup> panelLoading;                               // until the story has started,
    Ref<CanvasGroup> panelThornwake;                             // and from then on
    Ref<Image> imageStoryBackground, imageStoryBackgroundTitle;  // of the timeline alone
    Ref<Button> buttonPlay, buttonShare, buttonClose;
    Ref<Text> textButtonPlay;
    Ref<Text> textDisclaimer;

protected:
    void Awake() override;
    void OnEnable() override;
    void Start() override { OnInitialized(); }
    void OnDownloadError(std::string value) override;
    void OnAllDownloadCompleted(DownloadJob& job) override;

private:
    void OnInitialized();
    void CheckLoadingState();
    void DownloadInitialData();
    Routine GameLoadingInitialData();
    void OnLoadAllAtlasFinished();
    Routine SetBackgroundStory();
    void DownloadStoryData();
    static std::vector<std::string> DialogueFiles();  // of the chapters that are released
    Routine GameReady();
    void OnTakeScreenshotComplete(bool success);

    LoadingState _loadingState = LoadingState::none;
    int _storyID = 0;
};
