#pragma once

#include "backend/loading/UILoading.h"

class UIDialogue;

// The way into the dialogue scene: fetches the chapter's files, then what its current sub-chapter shows, and
// begins it. While one is played it fetches what the next ones need.
class UILoadingDialogue : public UILoading {
public:
    CLASS(UILoadingDialogue, UILoading)

    static Ref<UILoadingDialogue>& Instance();  // none outside of the dialogue scene

    void Init() override;
    void CheckSubChapterDataReady();  // another sub-chapter is current: loads and plays it
    static std::string GetLocalDialoguePath(const std::string& dialogueFilename);

    Ref<UIDialogue> dialogue;
    bool isDownloadingDialogueData = false;  // others hold back their downloads
};
