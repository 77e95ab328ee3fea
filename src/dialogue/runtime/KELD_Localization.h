#pragma once

#include "dialogue/runtime/Diags.h"

// Dialogues whose lines are replaced as a whole in other languages. The game's own texts need none of it:
// they are looked up in the string tables.
class KELD_Localization {
public:
    struct VLanguage {
        std::string name = "New Language";
        bool enabled = false;
        bool selected = false;
        KELD_Data::DialogueNodes playerDiags;  // replace those of the dialogue, by index
        FIELDS(name, enabled, selected, playerDiags)
    };
    using Language = std::shared_ptr<VLanguage>;

    // Reads content/texts/LocalizationSettings.json. The default language; null when there is no such file.
    static Language LoadSettings();
    // Fills the languages' nodes for a dialogue, or only those of the default language.
    static void LoadLanguages(const std::string& dialogue, bool onlyLoadDef);

    static bool enabledInGame;
    static Language currentLanguage, defaultLanguage;
    static std::vector<Language> languages;
};
