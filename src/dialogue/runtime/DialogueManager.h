#pragma once

#include <string>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/reflect/Json.h"

// What a dialogue needs to be played, by name.
struct DialogueAssets {
    std::vector<std::string> speakers;  // "Wren-1": the name and the character's ID
    std::vector<std::string> pictures;  // portraits and backgrounds
    std::vector<std::string> sounds;
    std::vector<std::string> templates;  // of what is shown over the scene
};

// Looks into dialogue files without playing them. A file is one flat object: "pd_" begins what belongs to a
// line or an option, "ac_" an action; numbers say which one.
class DialogueManager {
public:
    static Json GetDataFromKELDFile(const TextAsset& asset);  // null when it is not a dialogue
    static DialogueAssets LoadingDataFromKELD(const Json& file);
};
