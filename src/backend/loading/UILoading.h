#pragma once

#include <vector>

#include "backend/download/DownloadJob.h"
#include "platform/object/Component.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

struct LoadingScreenSubtitle;

// A screen that downloads a list of files behind a bar. Derived ones fill `listDownloadFiles`, call
// StartDownload, and go on in OnAllDownloadCompleted.
class UILoading : public Component {
public:
    CLASS(UILoading, Component)
    FIELDS(textPercentage, textLoading, imagePercentage, canvasGroup)
    OPTIONAL(canvasGroup)

    virtual void Show();
    virtual void Hide();
    virtual void Init();

    // Leaves out what the device has in its newest version, then downloads the rest.
    virtual void StartDownload();
    virtual void StopDownload();
    void OnDownloadRetry();
    virtual std::vector<std::string>& ClearRedundantFiles(std::vector<std::string>& input);

    void LoadSubtitle();
    void ShowLoadingSubtitles();  // another one every 5 seconds
    void RemoveLoadingSubtitles();

    std::string GetLocalization(const std::string& key) const;

    Ref<Text> textPercentage;
    Ref<Text> textLoading;
    Ref<Image> imagePercentage;  // the bar
    Ref<CanvasGroup> canvasGroup;
    DownloadJobPtr currentDownloadJob;
    std::vector<std::string> listDownloadFiles;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    virtual void OnDownloadError(std::string value) { (void)value; }  // once, after all files
    virtual void OnDownloadCompleted(DownloadJob& job, DownloadObjectPtr downloadObject);
    virtual void OnAllDownloadCompleted(DownloadJob& job);  // also when files failed
};
