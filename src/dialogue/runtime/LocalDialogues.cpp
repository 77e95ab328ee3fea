/*
 * Turns the name of a dialogue file into its folder and loads the text from there. A configured
 * test path can take the place of that path, and assets already loaded are searched by bare name
 * last.
 */
#include "dialogue/runtime/LocalDialogues.h"

#include "core/config/IGameConfig.h"
#include "core/util/Helper.h"
#include "platform/assets/Resources.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"

std::string LocalDialogues::GetLocalDialoguePath(const std::string& dialogueFilename) {
    if (dialogueFilename.find("prologue") != dialogueFilename.npos) return "Dialogues/Prologue";
    // "s01-UMBRELLA-02": the second part; all of a name that has none
    size_t start = dialogueFilename.find('-') + 1;
    // In "s01-UMBRELLA-02" start is 4 and the next dash is at 12, so 8 characters are taken.
    // Without a dash, npos + 1 wraps round to 0.
    std::string part = dialogueFilename.substr(start, dialogueFilename.find('-', start) - start);
    bool isShard = dialogueFilename.find("shard") != dialogueFilename.npos;
    return "Dialogues/" + (isShard ? "Shards-" + Utf8::ToUpper(part) : "VRQ-001-" + part);
}

std::shared_ptr<TextAsset> LocalDialogues::Load(const std::string& dialogueFilename) {
    std::string path = GetLocalDialoguePath(dialogueFilename) + "/" + dialogueFilename;
    std::string tried = G::GameConfig().TestChapterPath();
    const std::string& pending = G::Chapter().subChapterFileName;
    // While a side story is pending, the test path counts only if its own chapter name is that
    // story's.
    if (!tried.empty() && (pending.empty() || Helper::ExtractChapterName(tried) == pending)) path = tried;
    if (auto text = Resources::Load<TextAsset>(path)) return text;
    // One of a test's neighbours, which somebody holds
    for (const auto& asset : Resources::Loaded(TextAsset::AssetType))
        if (asset->name == dialogueFilename) return std::dynamic_pointer_cast<TextAsset>(asset);
    return nullptr;
}
