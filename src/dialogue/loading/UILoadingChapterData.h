#pragma once

#include "backend/loading/UILoading.h"

class TextAsset;

// Downloads all that the released chapters of the current story need.
class UILoadingChapterData : public UILoading {
public:
    CLASS(UILoadingChapterData, UILoading)
    METHODS(StartDownloadChaptersData, StopDownloadChaptersData)

    void StartDownloadChaptersData();
    void StopDownloadChaptersData();

protected:
    void OnAllDownloadCompleted(DownloadJob& job) override;

private:
    void AddAssetsOf(std::shared_ptr<TextAsset> dialogue);

    int _openFiles = 0;  // dialogues on their way
    int _search = 0;     // its number: answers to a former one do not count
};
