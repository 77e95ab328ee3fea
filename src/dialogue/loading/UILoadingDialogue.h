#pragma once

#include <map>

#include "core/engine/Logger.h"
#include "loading/UILoading.h"
#include "platform/reflect/Json.h"
#include "platform/ui/Button.h"

class UIDialogue;
struct DialogueAssets;

// The way into the dialogue scene: fetches the chapter's files, then what its current sub-chapter shows, and
// begins it. While one is played it fetches what the next ones need.
class UILoadingDialogue : public UILoading {
public:
    CLASS(UILoadingDialogue, UILoading)
    FIELDS(panelBackground, imageChapter, textChapter, textQuote, panelProgress, buttonPlay, buttonShare,
           shareQuote, textButtonPlay, panelLoadingSubChapter, textSubChapter)
    METHODS(ButtonPressedShare)

    static Ref<UILoadingDialogue>& Instance();  // null outside of the dialogue scene

    void Init() override;
    // Another sub-chapter is current: loads and plays it, in place of one that has not begun yet. Asked again
    // for the same, it goes on with it.
    void CheckSubChapterDataReady();
    void ButtonPressedPlay();
    void ButtonPressedShare();

    Ref<UIDialogue> dialogue;                // its scene
    bool isDownloadingDialogueData = false;  // others hold back their downloads

    Ref<CanvasGroup> panelBackground;  // before the first sub-chapter, with all that follows here
    Ref<Image> imageChapter;
    Ref<Text> textChapter, textQuote;
    Ref<CanvasGroup> panelProgress;
    Ref<Button> buttonPlay, buttonShare;
    Ref<SceneObject> shareQuote;  // side stories have none
    Ref<Text> textButtonPlay;
    Ref<CanvasGroup> panelLoadingSubChapter;  // between two of them
    Ref<Text> textSubChapter;

protected:
    void Awake() override;
    void OnDisable() override;
    void OnAllDownloadCompleted(DownloadJob& job) override;

private:
    using Names = std::vector<std::string>;
    static constexpr Logger Log{"[UILoadingDialogue]."};

    void ShowChapter();
    Routine LoadChapter();
    Routine LoadNextPart();
    void OnDialogueDataFinish();
    Routine BeginSubChapter();
    void LeaveBackground();
    void OnTakeScreenshotComplete(bool success);

    // Steps of loading
    static void CheckState(const char* finished);
    Routine Download(Names files);
    Routine ReadDialogues(Names files);
    void MeetCharacters() const;
    static void Meet(Chapter& chapter, const std::string& tag);
    Routine DownloadAssets(Names files);
    Routine PrefetchRest();
    Routine LoadAssets();
    Routine FetchStage(DialogueAssets assets);
    static void KeepOpen(Names bundles);

    std::map<std::string, Json> dialogues;      // by file; null for those that cannot be had
    std::vector<std::shared_ptr<Asset>> stage;  // what the current one shows, so that it appears immediately

    std::string currentFile;  // is loaded, or being loaded
    RoutineHandle loading, beginning, prefetching;
    bool _isDialoguePlaying = false;   // the first sub-chapter has begun
    int _indexSubChapterPlaying = -1;  // the latest that has, for the log
};
