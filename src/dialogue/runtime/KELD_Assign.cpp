/*
 * Chooses the dialogue of a scene by name, once its text is known to exist. A request goes down
 * from AssignNew through loadFiles to loadListDialogueTextAsset, and the answer climbs back
 * through callbacks: first the texts, then their sorted names in `diags`, then the index and name
 * that were chosen. Local texts are answered before the call returns, while online files are
 * fetched one by one.
 */
#include "dialogue/runtime/KELD_Assign.h"

#include "backend/AssetBundleManager.h"
#include "core/config/IGameConfig.h"
#include "dialogue/runtime/KD.h"
#include "dialogue/runtime/LocalDialogues.h"
#include "platform/assets/Resources.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(KELD_Assign)

void KELD_Assign::OnEnable() {
    if (preload) KD::LoadFromVA(*this);
}

std::string KELD_Assign::GetAssigned() const {
    // Compared as signed numbers, so that -1 stays below 0. After an empty result the index is 0
    // and the size 0, which gives the empty string too.
    return assignedIndex >= 0 && assignedIndex < int(diags.size()) ? diags[size_t(assignedIndex)] : "";
}

void KELD_Assign::AssignNew(std::string newFile, Callback<bool> onCompleted) {
    CDebug::Log("KELD ASSIGN DIALOGUE ", newFile);
    Action onLoaded(this, [this, newFile, onCompleted] {
        auto found = std::find(diags.begin(), diags.end(), newFile);
        if (found == diags.end()) {
            CDebug::LogError("Dialogue not found! Make sure the name is correct and has no extension");
            return onCompleted(false);
        }
        assignedIndex = int(found - diags.begin());
        // Must come before the name is overwritten; assigning the same dialogue again keeps the
        // override.
        if (assignedDialogue != newFile) overrideStartNode = -1;  // it was the other dialogue's
        assignedDialogue = newFile;
        onCompleted(true);
    });
    loadFiles(newFile, onLoaded);
}

void KELD_Assign::loadFiles(std::string file, Action onCompleted) {
    Callback<Texts> onLoaded(this, [this, onCompleted](Texts texts) {
        // Each callback brings the whole list so far, so names kept from the last one would appear
        // twice.
        diags.clear();
        for (const auto& text : texts) diags.push_back(text->name);
        std::sort(diags.begin(), diags.end());
        assignedIndex = 0;
        CDebug::Log("Diags loaded");
        onCompleted();
    });
    loadListDialogueTextAsset(file, onLoaded);
}

// What to fetch for `file`: all parts of the chapter when it is empty.
static std::vector<std::string> FilesToFetch(const std::string& file) {
    if (!file.empty() && !G::Chapter().subChapterFileName.empty()) return {file};  // a side story
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return {};
    std::vector<std::string> files = chapter->DialogueFiles();
    if (file.empty()) return files;
    // A name that the chapter doesn't list gives no files, which AssignNew in the end reports as
    // false.
    return std::count(files.begin(), files.end(), file) ? std::vector{file} : std::vector<std::string>();
}

void KELD_Assign::loadListDialogueTextAsset(std::string file, Callback<Texts> onCompleted) {
    if (!G::GameConfig().IsUsingOnlineDialogue()) {
        if (file.empty()) return onCompleted(Resources::LoadFolder<TextAsset>("Dialogues"));
        std::shared_ptr<TextAsset> text = LocalDialogues::Load(file);
        return onCompleted(text ? Texts{text} : Texts());
    }
    std::vector<std::string> files = FilesToFetch(file);
    // The loop below would never call back for an empty list.
    if (files.empty()) return onCompleted({});
    auto texts = std::make_shared<Texts>();
    for (const std::string& name : files) {
        Callback<std::shared_ptr<TextAsset>> onFetched([=](std::shared_ptr<TextAsset> text) {
            if (text)
                texts->push_back(text);
            else
                CDebug::LogError("Error fetch text [", name, "]");
            // Runs after a failure as well, so the caller gets an answer for each file. If the
            // second of three fails, the lists hold 1, 1 and 2 texts.
            onCompleted(*texts);
        });
        G::AssetBundle()->FetchText(name, onFetched);
    }
}
