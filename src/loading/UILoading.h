#pragma once

#include <optional>
#include <vector>

#include "backend/download/DownloadJob.h"
#include "core/engine/CDebug.h"
#include "core/records/Table.h"
#include "menus/popups/PopupData.h"
#include "platform/object/Component.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class Chapter;
struct LoadingScreenSubtitle;

// A screen that downloads a list of files behind a progress bar. Derived ones fill `listDownloadFiles`, call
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

    // Which part of the bar the next download fills, in percent. Otherwise it would reach the end, and begin
    // anew.
    void SetProgressRange(double from, double to) { _progressFrom = from, _progressTo = to; }
    bool IsStalledFor(Seconds time) const;  // a download is under way, but nothing arrives

    // For OnDownloadError. The game goes on meanwhile, so the files are fetched beside whatever it does when
    // the player answers, and no step of this screen runs again.
    // Without `refusalLabel` it comes again until nothing is missing.
    void ShowRetryNotice(const std::string& text, const std::string& retryLabel,
                         const std::string& refusalLabel = "");
    // The way into a dialogue, as the last step
    static void PlayChapter(Chapter& chapter);

private:
    template <class... Parts>
    void doLog(const Parts&... parts) const {
        CDebug::Log("[UILoading].[", *this, "].", parts...);
    }
    template <class... Parts>
    void doLogError(const Parts&... parts) const {  // unlike others, only where the debug log is on
        if (CDebug::IsUsingDebugLog()) CDebug::LogError("[UILoading].[", *this, "].", parts...);
    }

    void ShowProgress(double percentage);
    void StartJob();
    static void AskToRetry(std::vector<std::string> files, PopupData notice);
    static void OnDownloadRetry(std::vector<std::string> files, PopupData notice);
    void OnDownloading(DownloadJob& job, DownloadObjectPtr downloadObject);
    void OnDownloadFailed(DownloadJob& job, DownloadObjectPtr downloadObject);
    Routine RotateSubtitles();

    bool _isJobRequested = false;           // it is made in the next frame
    std::vector<std::string> _failedFiles;  // of the current job
    double _lastProgress = 0;               // in real time
    double _progressFrom = 0, _progressTo = 100;
    std::optional<Table<LoadingScreenSubtitle>> _listSubtitle;
    RoutineHandle loadingRoutine;
    Tween fade;
};
