#pragma once

#include "loading/UILoading.h"

// Downloads all that the released chapters of the current story need, also while the page that shows it is
// closed.
class UILoadingChapterData : public UILoading {
public:
    CLASS(UILoadingChapterData, UILoading)
    METHODS(StartDownloadChaptersData, StopDownloadChaptersData)

    void StartDownloadChaptersData();
    void StopDownloadChaptersData();
    // Adds what a dialogue needs to the files to download. Calls back for missing ones as well.
    void GetSubChapterData(const std::string& dName, Action callback);

protected:
    void OnDisable() override {}
    void OnDestroy() override;
    void OnDownloadError(std::string) override { isComplete = false; }
    void OnAllDownloadCompleted(DownloadJob& job) override;

private:
    int _pendingFiles = 0;  // dialogues still being fetched
    int _search = 0;        // its number: stale responses to a former one are ignored
    bool isComplete = true;
};
