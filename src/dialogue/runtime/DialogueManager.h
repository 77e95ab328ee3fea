#pragma once

#include <string>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/reflect/Json.h"

// What a dialogue needs to be played, by name; each once.
struct DialogueAssets {
    std::vector<std::string> speakers;  // "Wren-1": the name and the character's ID
    std::vector<std::string> pictures;  // portraits and backgrounds
    std::vector<std::string> sounds;
    std::vector<std::string> templates;  // of what is shown over the scene

    // Pictures may have an effect of their name. Those of the story's numbered scenes have none.
    std::vector<std::string> Effects() const;
};

// Scans dialogue files for the assets they need, without playing them.
class DialogueManager {
public:
    static Json GetDataFromKELDFile(const TextAsset& asset);  // null when it is not a dialogue
    // Also the portraits of whom the player's choice may put in another one's place, unless bypassed. Of a
    // damaged file what comes before the damage.
    static DialogueAssets LoadingDataFromKELD(const Json& file, bool byPassMirror = false);
};
