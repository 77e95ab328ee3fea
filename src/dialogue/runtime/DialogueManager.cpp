#include "dialogue/runtime/DialogueManager.h"

#include <algorithm>

#include "platform/base/Log.h"

namespace {

void AddOnce(std::vector<std::string>& list, std::string name) {
    if (!name.empty() && std::find(list.begin(), list.end(), name) == list.end())
        list.push_back(std::move(name));
}

std::string TextOf(const Json& file, const std::string& key) {
    const Json* value = file.Find(key);
    return value && value->AsText() ? *value->AsText() : "";
}

// Authors name files, with folder and ending.
std::string NameOf(const std::string& file) {
    std::string name = file.substr(file.rfind('/') + 1);
    return name.substr(0, name.rfind('.'));
}

std::string SoundOf(std::string parameter) {  // "page turn # 0.5"
    std::erase(parameter, ' ');
    return parameter.substr(0, parameter.find('#'));
}

void AddFromAction(const Json& file, const std::string& number, const std::string& method,
                   DialogueAssets& assets) {
    auto calls = [&](const char* name) { return method.find(name) != method.npos; };
    std::string parameter = TextOf(file, "ac_pString_" + number);
    if (calls("ChangeBackground")) AddOnce(assets.pictures, parameter);
    if (calls("PlaySFX")) AddOnce(assets.sounds, SoundOf(parameter));
    if (!calls("ShowPrefab")) return;
    for (int i = 0; i < 10; ++i) {
        std::string variable = number + "_" + std::to_string(i);
        if (TextOf(file, "ac_varKey_" + variable).find("name") != std::string::npos)
            AddOnce(assets.templates, TextOf(file, "ac_var_" + variable));
    }
}

}  // namespace

Json DialogueManager::GetDataFromKELDFile(const TextAsset& asset) {
    Json file;
    Guarded("reading dialogue " + asset.name, [&] { file = Json::Parse(asset.text); });
    return file.AsObject() ? file : Json();
}

DialogueAssets DialogueManager::LoadingDataFromKELD(const Json& file) {
    DialogueAssets assets;
    if (!file.AsObject()) return assets;
    for (const auto& [key, value] : *file.AsObject()) {
        const std::string* text = value.AsText();
        if (!text) continue;
        std::string number = key.substr(key.find_last_of('_') + 1);
        bool isComment = key.starts_with("pd_") && key.find("_com_") != key.npos;
        if (key.starts_with("pd_pTag_") && *text != "Narrative") AddOnce(assets.speakers, *text);
        if (key.starts_with("pd_sprite_") || key.starts_with("ac_pSprite_") ||
            (isComment && key.ends_with("sprite")))
            AddOnce(assets.pictures, NameOf(*text));
        if (isComment && key.ends_with("audio")) AddOnce(assets.sounds, NameOf(*text));
        if (key.starts_with("pd_varKey_") && *text == "background")
            AddOnce(assets.pictures, TextOf(file, "pd_var_" + key.substr(sizeof("pd_varKey_") - 1)));
        if (key.starts_with("ac_meth_")) AddFromAction(file, number, *text, assets);
    }
    return assets;
}
