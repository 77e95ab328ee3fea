/*
 * Reads which languages dialogues can have and then, for one dialogue at a time, the lines that
 * replace its own. LoadSettings has to run first, because LoadLanguages does nothing while the
 * list of languages is empty. The languages are shared objects: LoadLanguages refills their nodes,
 * and whoever holds a language sees those of the dialogue loaded last.
 */
#include "dialogue/runtime/KELD_Localization.h"

#include "core/engine/CDebug.h"
#include "dialogue/runtime/KeldReader.h"
#include "platform/assets/Resources.h"
#include "platform/object/SceneObject.h"

bool KELD_Localization::enabledInGame = false;
KELD_Localization::Language KELD_Localization::currentLanguage, KELD_Localization::defaultLanguage;
std::vector<KELD_Localization::Language> KELD_Localization::languages;

static std::shared_ptr<TextAsset> FindSettings() {
    if (SceneObject::FindActive("CanvasLocDemo")) {
        if (auto demo = Resources::Load<TextAsset>("demo_loc")) return demo;
        CDebug::LogError("No demo_loc.json found in Resources!");
    }
    return Resources::Load<TextAsset>("LocalizationSettings");
}

KELD_Localization::Language KELD_Localization::LoadSettings() {
    std::shared_ptr<TextAsset> text = FindSettings();
    if (!text) return nullptr;
    TryRun("reading the languages of dialogues", [&] {
        Json json = Json::Parse(text->text);
        KeldFile settings(json);
        std::vector<Language> read;
        int count = settings.TakeCount("langs");
        for (int i = 0; i < count; ++i) {
            read.push_back(std::make_shared<VLanguage>());
            read.back()->enabled = settings.GetBool("langEnabled_" + std::to_string(i));
            read.back()->name = settings.GetText("lang_Name" + std::to_string(i));
        }
        int current = settings.GetInt("current"), normal = settings.GetInt("default");
        // -1 means that none is chosen. Any other index outside the list makes at() throw, which
        // ends the reading.
        if (current != -1) currentLanguage = read.at(size_t(current));
        if (normal != -1) {
            defaultLanguage = read.at(size_t(normal));
            defaultLanguage->selected = true;
        }
        enabledInGame = settings.GetBool("enabledInGame");
        languages = std::move(read);
    });
    return defaultLanguage;
}

void KELD_Localization::LoadLanguages(const std::string& dialogue, bool onlyLoadDef) {
    if (languages.empty()) return;
    auto text = Resources::Load<TextAsset>("Localized/LOC_" + dialogue);
    // Comes before the check for a text, so that a dialogue without translation doesn't get the
    // lines of the one before.
    for (const Language& language : languages) language->playerDiags.clear();
    if (!text) return;
    TryRun("reading the translation of " + dialogue, [&] {
        Json json = Json::Parse(text->text);
        for (const Language& language : languages)
            if (!onlyLoadDef || language == defaultLanguage)
                language->playerDiags =
                    KeldReader(json, KeldReader::Assets::BuiltIn, language->name + "_").ReadTranslation();
    });
}
