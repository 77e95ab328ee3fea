#include "dialogue/loading/UILoadingChapterData.h"

#include "backend/AssetBundleManager.h"
#include "core/util/ListUtil.h"
#include "dialogue/runtime/DialogueManager.h"
#include "menus/popups/UIPopupManager.h"
#include "story/managers/StoryManager.h"

REGISTER_CLASS(UILoadingChapterData)

void UILoadingChapterData::StartDownloadChaptersData() {
    if (_openFiles > 0 || currentDownloadJob) return;
    Show();
    Init();
    textLoading->SetText("UILoadingDialogue_DownloadingStory");
    listDownloadFiles.clear();
    const Story* story = G::Story().CurrentStory();
    std::vector<std::string> files = story ? story->DialogueFiles() : std::vector<std::string>();
    if (files.empty()) return Hide();

    isComplete = true;
    _openFiles = int(files.size());
    Callback<std::shared_ptr<TextAsset>> onFetched(
        this, [this, search = ++_search](std::shared_ptr<TextAsset> dialogue) {
            if (search == _search) AddAssetsOf(dialogue);
        });
    for (const std::string& file : files) G::AssetBundle()->FetchText(file, onFetched);
}

// Missing dialogues count as well, or the screen would wait for them for ever.
void UILoadingChapterData::AddAssetsOf(std::shared_ptr<TextAsset> dialogue) {
    if (dialogue) {
        Json file = DialogueManager::GetDataFromKELDFile(*dialogue);
        DialogueAssets assets = DialogueManager::LoadingDataFromKELD(file, true);
        for (const auto* names : {&assets.pictures, &assets.sounds})
            listDownloadFiles.insert(listDownloadFiles.end(), names->begin(), names->end());
    } else {
        isComplete = false;
    }
    if (--_openFiles > 0) return;
    listDownloadFiles = ListUtil::CleanList(listDownloadFiles);
    StartDownload();
}

void UILoadingChapterData::OnAllDownloadCompleted(DownloadJob& job) {
    Super::OnAllDownloadCompleted(job);
    Hide();
    G::Popup()->ShowNotificationBanner("String-UI-Loading", isComplete ? "UILoadingChapterData_Complete"
                                                                       : "UILoadingChapterData_Incomplete");
}

void UILoadingChapterData::OnDestroy() {
    StopDownload();
    Super::OnDestroy();
}

void UILoadingChapterData::StopDownloadChaptersData() {
    if (_openFiles == 0 && !currentDownloadJob) return;
    ++_search;
    _openFiles = 0;
    StopDownload();
    Hide();
}
