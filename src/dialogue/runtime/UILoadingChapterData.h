#pragma once

#include "backend/loading/UILoading.h"
#include "platform/reflect/Json.h"

// Downloads all that the released chapters of the current story need.
class UILoadingChapterData : public UILoading {
public:
    CLASS(UILoadingChapterData, UILoading)
    METHODS(StartDownloadChaptersData, StopDownloadChaptersData)

    void StartDownloadChaptersData();
    void StopDownloadChaptersData();
};
