/*
 * Collects the pictures and sounds named in the dialogue files of the current story and downloads
 * them together. StartDownloadChaptersData asks for each text, and the answer that brings
 * _pendingFiles to zero starts the download. Stopping raises _search, so that late answers start
 * nothing, and isComplete gathers failures for a single banner at the end.
 */
#include "dialogue/loading/UILoadingChapterData.h"

#include "backend/AssetBundleManager.h"
#include "core/util/ListUtil.h"
#include "dialogue/runtime/DialogueManager.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/StoryManager.h"

REGISTER_CLASS(UILoadingChapterData)

void UILoadingChapterData::StartDownloadChaptersData() {
    if (_pendingFiles > 0 || currentDownloadJob) return;
    Show();
    Init();
    textLoading->SetText("UILoadingDialogue_DownloadingStory");
    listDownloadFiles.clear();
    const Story* story = G::Story().CurrentStory();
    std::vector<std::string> files = story ? story->DialogueFiles() : std::vector<std::string>();
    if (files.empty()) return Hide();

    isComplete = true;
    // Counted before the first request goes out, as an answer that comes at once already counts
    // down.
    _pendingFiles = int(files.size());
    Action onRead(this, [this, search = ++_search] {
        // Stale answers return before they touch the count. With three files, the first two leave
        // 2 and 1; the third leaves 0 and goes on.
        if (search != _search || --_pendingFiles > 0) return;
        listDownloadFiles = ListUtil::CleanList(listDownloadFiles);
        StartDownload();
    });
    for (const std::string& file : files) GetSubChapterData(file, onRead);
}

void UILoadingChapterData::GetSubChapterData(const std::string& dName, Action callback) {
    Callback<std::shared_ptr<TextAsset>> onFetched(this, [this, callback](std::shared_ptr<TextAsset> text) {
        // One missing text is enough to keep this false.
        isComplete &= text != nullptr;
        Json file = text ? DialogueManager::GetDataFromKELDFile(*text) : Json();
        DialogueAssets assets = DialogueManager::LoadingDataFromKELD(file, true);
        for (const auto* names : {&assets.pictures, &assets.sounds})
            listDownloadFiles.insert(listDownloadFiles.end(), names->begin(), names->end());
        callback();
    });
    G::AssetBundle()->FetchText(dName, onFetched);
}

void UILoadingChapterData::OnAllDownloadCompleted(DownloadJob& job) {
    Super::OnAllDownloadCompleted(job);
    Hide();
    if (!isComplete)
        G::Popup()->ShowNotificationBanner("String-UI-Loading", "UILoadingChapterData_Incomplete");
}

void UILoadingChapterData::OnDestroy() {
    StopDownload();
    Super::OnDestroy();
}

void UILoadingChapterData::StopDownloadChaptersData() {
    if (_pendingFiles == 0 && !currentDownloadJob) return;
    ++_search;
    _pendingFiles = 0;
    StopDownload();
    Hide();
}
