#pragma once

#include <optional>

#include "core/engine/AbstractEngine.h"
#include "core/engine/Logger.h"
#include "core/records/CurrencyType.h"
#include "core/records/RewardType.h"
#include "core/records/db/ConfigRows.h"

class DownloadObject;

// A language of the game, and the texts of its file.
struct Language : LanguageDB {
    std::optional<LanguageData> Data;  // none until the file is loaded

    std::string ToString() const;
};

// The languages of the game and the one that the player chose. Changing it changes every text on the screen.
// The texts of the string tables come from the TableLocalizationManager.
class LocalizationManager : public AbstractEngine<LocalizationManager> {
public:
    CLASS(LocalizationManager, PlainEngine)
    LocalizationManager();

    void CreateLanguages();    // as soon as the game's database is there
    Event<> OnLanguageLoaded;  // all of them, and the player's one is chosen

    void ChangeLanguage(const std::string& code);  // one that does not exist changes nothing
    void FollowLocale();  // takes the language of the string tables; runs by itself when that changes
    Event<const Language&> OnLanguageChanged;

    // Only texts with placeholders, "{0} of {1}", lie in the language files. All others come back as they
    // are: the string tables translate them when they are shown, see TableLocalizationManager.
    std::string GetValue(const std::string& key) const;
    std::string GetCurrencyNameLocalized(CurrencyType currency, bool isPlural) const;
    std::string GetRewardNameLocalized(RewardType value) const;  // empty for those without a name

    const Language* GetLanguage(const std::string& resName) const;
    const Language* GetLanguageByCode(const std::string& code) const;

    std::vector<Language> Languages;  // as in the table Languages
    const Language* CurrentLanguage = nullptr;

    Engines Dependencies() override;

private:
    static constexpr Logger Log{"[LocalizationManager]."};

    void downloadResource(const Language& language);
    void onDownloadCompleted(const std::string& name, const DownloadObject* download);
    void renewResource(const std::string& name);
    bool loadLanguage(const std::string& fileName);
    void SelectLocale() const;
};

namespace G {
LocalizationManager& Localization();
}
