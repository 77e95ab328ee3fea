#pragma once

#include "loading/UILoading.h"
#include "platform/ui/Button.h"

// What the story's loading screen and its timeline's have in common: they open once the stories are known,
// and go from step to step with each finished download.
class UILoadingStoryBase : public UILoading {
public:
    CLASS(UILoadingStoryBase, UILoading)
    FIELDS(imageStoryBackground, imageStoryBackgroundTitle, buttonPlay, buttonShare, textButtonPlay,
           textDisclaimer)

    void Init() override;
    virtual void ButtonPressedPlay() = 0;
    virtual void ClickShare() = 0;

    Ref<Image> imageStoryBackground, imageStoryBackgroundTitle;  // only the timeline shows them
    Ref<Button> buttonPlay, buttonShare;
    Ref<Text> textButtonPlay;
    Ref<Text> textDisclaimer;  // shown once a story, by the timeline

protected:
    void Awake() override;
    void OnEnable() override;
    void Start() override { OnInitialized(); }
    void OnAllDownloadCompleted(DownloadJob& job) override;
    virtual void CheckLoadingState() = 0;  // begins the next step

    int _storyID = 0;

private:
    void OnInitialized();
};
