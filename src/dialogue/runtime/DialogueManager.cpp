/*
 * Lists the assets that a dialogue file names, straight from its JSON keys and without building
 * any nodes. The file is parsed first; then a collector goes through the actions and after them
 * the lines, adding each name where it first occurs. Both steps run under TryRun, so a damaged
 * file gives a null or a shorter result.
 */
#include "dialogue/runtime/DialogueManager.h"

#include <algorithm>

#include "dialogue/runtime/KeldFile.h"
#include "dialogue/runtime/MirrorExpression.h"
#include "platform/base/Log.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"

namespace {

// Keeps the place of the first mention, and drops the empty names of fields that are not filled
// in.
void AddOnce(std::vector<std::string>& list, std::string name) {
    if (!name.empty() && std::find(list.begin(), list.end(), name) == list.end())
        list.push_back(std::move(name));
}

// The example gives "pageturn": spaces go first, then all from the '#' on. Without a '#', `find`
// gives npos and the whole text stays.
std::string SoundOf(std::string parameter) {  // "page turn # 0.5"
    std::erase(parameter, ' ');
    return parameter.substr(0, parameter.find('#'));
}

// In the order in which they are needed, as they are downloaded in it.
class AssetCollector {
public:
    AssetCollector(const Json& json, std::optional<MirrorExpression> mirror)
        : file(json), mirror(std::move(mirror)) {}

    void Collect() {
        // A file without this count has no actions; the count of lines has no such default.
        int actions = file.TakeCount("actionNodes", 0);
        for (int i = 0; i < actions; ++i) AddFromAction(std::to_string(i));
        int lines = file.TakeCount("playerDiags");
        for (int i = 0; i < lines; ++i) AddFromLine(std::to_string(i));
    }

    DialogueAssets assets;

private:
    void AddFromAction(const std::string& number) {
        AddOnce(assets.pictures, file.GetName("ac_pSprite_" + number));
        std::string method = file.GetText("ac_meth_" + number, "");
        std::string parameter = file.GetText("ac_pString_" + number, "");
        // A part of the method's name is enough, so longer names that contain one of these words
        // match too.
        auto calls = [&](const char* name) { return method.find(name) != method.npos; };
        if (calls("ChangeBackground")) AddOnce(assets.pictures, parameter);
        if (calls("PlaySFX")) AddOnce(assets.sounds, SoundOf(parameter));
        if (!calls("ShowPrefab")) return;
        // Looks at variables 0 to 9 without asking for their count; a key that is missing reads as
        // empty and does not match.
        for (int i = 0; i < 10; ++i) {
            std::string variable = number + "_" + std::to_string(i);
            if (file.GetText("ac_varKey_" + variable, "").find("name") != std::string::npos)
                AddOnce(assets.templates, file.GetText("ac_var_" + variable, ""));
        }
    }

    void AddFromLine(const std::string& number) {
        AddPortrait(file.GetName("pd_sprite_" + number));
        std::string speaker = file.GetText("pd_pTag_" + number, "");
        if (speaker != "Narrative") AddOnce(assets.speakers, speaker);
        int comments = file.TakeCount("pd_comSize_" + number);
        for (int i = 0; i < comments; ++i) {
            std::string comment = "pd_" + number + "_com_" + std::to_string(i);
            AddPortrait(file.GetName(comment + "sprite"));
            AddOnce(assets.sounds, file.GetName(comment + "audio"));
        }
        int variables = file.TakeCount("pd_vars" + number, 0);
        for (int i = 0; i < variables; ++i) {
            std::string variable = number + "_" + std::to_string(i);
            if (file.GetText("pd_varKey_" + variable) == "background")
                AddOnce(assets.pictures, file.GetText("pd_var_" + variable));
        }
    }

    void AddPortrait(const std::string& name) {
        AddOnce(assets.pictures, name);
        // Both portraits are listed, the written one first, since the scan does not know which of
        // them will be shown.
        if (mirror) AddOnce(assets.pictures, mirror->Mirror(name));
    }

    KeldFile file;
    std::optional<MirrorExpression> mirror;
};

}  // namespace

std::vector<std::string> DialogueAssets::Effects() const {
    std::vector<std::string> effects;
    // "012_street" begins with the number 012 and is passed over; "Wren_Happy" begins with "Wre"
    // and gives "vfx_wren_happy".
    for (const std::string& picture : pictures)
        if (!ParseInt(picture.substr(0, 3))) effects.push_back("vfx_" + Utf8::ToLower(picture));
    return effects;
}

Json DialogueManager::GetDataFromKELDFile(const TextAsset& asset) {
    Json file;
    TryRun("reading dialogue " + asset.name, [&] { file = Json::Parse(asset.text); });
    return file.AsObject() ? file : Json();
}

DialogueAssets DialogueManager::LoadingDataFromKELD(const Json& file, bool byPassMirror) {
    if (!file.AsObject()) return {};
    std::optional<MirrorExpression> mirror;
    if (!byPassMirror) mirror = MirrorExpression::Of(G::Chapter().CurrentChapter());
    AssetCollector collector(file, mirror);
    // The collector lives outside the guarded call, so what it found before a failure is still
    // returned.
    TryRun("looking for what a dialogue needs", [&] { collector.Collect(); });
    return std::move(collector.assets);
}
