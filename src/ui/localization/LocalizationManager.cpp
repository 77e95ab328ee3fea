/*
 * Loads the texts of the game's languages and keeps the chosen language in step with the
 * platform's locale. When the database arrives, CreateLanguages builds the list and starts a
 * download for each language that has a resource entry; the others are read from the device. Each
 * way ends in loadLanguage, which raises OnLanguageLoaded once no language lacks Data.
 * ChangeLanguage and FollowLocale then carry a change of language in either direction, and the
 * getters look up texts and names.
 */
#include "ui/localization/LocalizationManager.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "backend/download/DownloadEngine.h"
#include "backend/download/DownloadUtil.h"
#include "core/engine/MainThread.h"
#include "core/records/Currency.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/ConfigData.h"
#include "core/util/Util.h"
#include "platform/data/Files.h"
#include "platform/data/Locales.h"
#include "platform/text/Utf8.h"
#include "saves/DataManager.h"

REGISTER_CLASS(LocalizationManager)

LocalizationManager& G::Localization() {
    return LocalizationManager::Instance();
}

std::string Language::ToString() const {
    // Seen as its base, so that the row's ToString is used.
    const LanguageDB& row = *this;
    return "LanguageDB : " + ::ToString(row) + "\nData : " + (Data ? ::ToString(*Data) : "");
}

LocalizationManager::LocalizationManager() {
    G::GameDB().OnDBReceived += {this, &LocalizationManager::CreateLanguages};
    OnLanguageLoaded += {&G::GameDB(), &GameDBEngine::OnLanguagesLoaded};
    Locales::OnChanged() += {this, &LocalizationManager::FollowLocale};
}

Engines LocalizationManager::Dependencies() {
    return {&G::Download(), &G::GameDB()};
}

// ---- Languages

void LocalizationManager::CreateLanguages() {
    Languages.clear();
    // Points into `Languages`, so it is dropped with the old list and set only when the new one is
    // complete: adding rows may move the elements.
    CurrentLanguage = nullptr;
    for (const auto& row : G::GameDB().DB->Languages) Languages.push_back({*row, {}});
    for (const Language& language : Languages)
        if (Utf8::EqualsIgnoreCase(language.Code, G::Data().ConfigData->Lang)) CurrentLanguage = &language;
    Log("LanguageList[", Languages.size(),
        ", CurrentLanguage : ", CurrentLanguage ? CurrentLanguage->ToString() : "",
        "] #######################################\n");
    SelectLocale();

    // Without languages no loadLanguage call would raise the event, and its listeners would go on
    // waiting.
    if (Languages.empty()) OnLanguageLoaded();
    for (const Language& language : Languages) downloadResource(language);
}

// With a downloader of its own for each file, which goes on until it succeeds. The game does not wait for
// that: after the first failure for good, or a timeout, it starts with what the device has.
void LocalizationManager::downloadResource(const Language& language) {
    Log("downloadResource : ", language);
    std::string name = language.ResourceName;
    const ResourceFile* file = G::GameDB().GetResource(name);
    Log("res : ", file ? ::ToString(*file) : "");
    if (!file) {
        loadLanguage(name);
        return;
    }
    Callback<DownloadObjectPtr> onCompleted(
        this, [this, name](DownloadObjectPtr download) { onDownloadCompleted(name, download.get()); });
    DownloadUtil::Download(file, onCompleted);
    Action stopWaiting(this, [this, name] {
        // Looked up by name, since the list may have been rebuilt during the 20 seconds and an old
        // pointer would dangle.
        const Language* language = GetLanguage(name);
        // Data that is there already came from an earlier attempt, so the timeout has nothing left
        // to do.
        if (language && !language->Data) loadLanguage(name);
    });
    if (MainThread* host = MainThread::Instance()) host->ExecuteAsync(stopWaiting, 20_s);
}

void LocalizationManager::onDownloadCompleted(const std::string& name, const DownloadObject* download) {
    if (download) {
        Log("onDownloadCompleted : ", *download);
        const Language* language = GetLanguage(name);
        Log("GetLanguage : ", language ? language->ToString() : "");
    }
    // The load comes first in the condition because it must run with or without a download. Only a
    // failed read with no download object leads to a renewal.
    if (!loadLanguage(name) && !download) renewResource(name);
}

// The device's file seemed to be the latest, but cannot be read.
void LocalizationManager::renewResource(const std::string& name) {
    DownloadObjectPtr download = DownloadObject::CreateFromResource(name, true);
    // The second load replaces the empty Data that the failed one left behind.
    if (download) DownloadUtil::Download(download, {this, [this, name] { loadLanguage(name); }});
}

// Its failure is no exception: the loading screen would take that for the reason why the game does not open.
static bool ReadLanguage(const std::string& fileName, LanguageData& data) {
    try {
        std::optional<std::string> text = Files::Read(Util::ToAbsoluteProjectResourcesPath(fileName));
        // Thrown so that a missing file takes the same path as damaged JSON: logged, and reported
        // as false.
        if (!text) throw std::runtime_error("Resource '" + fileName + "' not found!!!");
        ReadJson(*text, data);
        return true;
    } catch (const std::exception& error) {
        CDebug::LogError("[LocalizationManager].", fileName, ": ", error.what());
        return false;
    }
}

// A language whose file is missing or damaged has no texts of its own; the game starts nevertheless.
bool LocalizationManager::loadLanguage(const std::string& fileName) {
    Log("loadLanguage : ", fileName);
    LanguageData data;
    bool isRead = ReadLanguage(fileName, data);
    if (isRead) Log("Language '", fileName, "' loaded...\n", data);
    // Stored even after a failed read, because having Data is what marks a language as done;
    // otherwise one bad file would hold back OnLanguageLoaded. Languages that share a file are all
    // filled by one call.
    for (Language& language : Languages)
        if (language.ResourceName == fileName) language.Data = data;

    auto isLoaded = [](const Language& each) { return each.Data.has_value(); };
    // With three languages the event comes with the third. Any later load, such as a renewal,
    // raises it again, so listeners must bear repeats.
    if (std::ranges::all_of(Languages, isLoaded)) {
        Log("onLanguageLoaded");
        OnLanguageLoaded();
    }
    return isRead;
}

void LocalizationManager::ChangeLanguage(const std::string& code) {
    const Language* language = GetLanguageByCode(code);
    Log("ChangeLanguage(", code, ") : ", language ? language->ToString() : "");
    if (!language) return;

    // Set before SelectLocale: the change of locale can come back through FollowLocale, which
    // stops when it finds the language current already. In the other order it would call
    // ChangeLanguage again.
    CurrentLanguage = language;
    G::Data().ConfigData->Lang = code;
    SelectLocale();
    // Raised last, so listeners find the language, the saved code and the locale already changed.
    OnLanguageChanged(*language);
}

// The string tables follow the chosen language, and the language follows when they are changed directly.
void LocalizationManager::SelectLocale() const {
    if (CurrentLanguage) Locales::Select(Utf8::ToLower(CurrentLanguage->Code));
}

void LocalizationManager::FollowLocale() {
    auto isSelected = [](const Language& language) {
        return Utf8::EqualsIgnoreCase(language.Code, Locales::Selected().code);
    };
    auto found = std::ranges::find_if(Languages, isSelected);
    // Passes the list's own spelling of the code, because GetLanguageByCode compares exactly while
    // the search above ignores case. A locale without a matching language changes nothing.
    if (found != Languages.end() && &*found != CurrentLanguage) ChangeLanguage(found->Code);
}

// The pointer holds until CreateLanguages rebuilds the list; null when no language uses that file.
const Language* LocalizationManager::GetLanguage(const std::string& resName) const {
    auto found = std::ranges::find(Languages, resName, &Language::ResourceName);
    return found == Languages.end() ? nullptr : &*found;
}

const Language* LocalizationManager::GetLanguageByCode(const std::string& code) const {
    auto found = std::ranges::find(Languages, code, &Language::Code);
    return found == Languages.end() ? nullptr : &*found;
}

// ---- Texts

std::string LocalizationManager::GetValue(const std::string& key) const {
    if (key.empty()) {
        CDebug::LogError("[LocalizationManager].Localization Key is null");
        return "";
    }
    // Also the case before the language's file has been loaded. The key stays visible in the
    // result: "Title" gives "FAILED KEY-Title".
    if (!CurrentLanguage || !CurrentLanguage->Data) {
        CDebug::LogError("[LocalizationManager].Localization current language data error for key [", key,
                         "]");
        return "FAILED KEY-" + key;
    }
    if (key.find("{0}") == key.npos) return key;

    const std::vector<LanguageItem>& items = CurrentLanguage->Data->Items;
    auto found = std::ranges::find(items, key, &LanguageItem::Key);
    if (found != items.end()) return found->Value;
    Log("Localization Key [", key, "] failed to localized");
    return key;
}

std::string LocalizationManager::GetCurrencyNameLocalized(CurrencyType type, bool isPlural) const {
    Currency currency = Currency::Of(type);
    // A currency without a plural form gives its singular even when the plural is asked for.
    const char* name = isPlural && *currency.plural ? currency.plural : currency.name;
    // Without any name the enum's own serves: Key becomes "Key", or "Keys" in the plural.
    return *name ? name : EnumName(type) + (isPlural ? "s" : "");
}

std::string LocalizationManager::GetRewardNameLocalized(RewardType value) const {
    switch (value) {
        // Asks again as the paid kind, so both bear the same name.
        case RewardType::FreeVivUziv: return GetRewardNameLocalized(RewardType::VivUziv);
        case RewardType::TimeTravel: return GetValue("TextTimeTravel");
        case RewardType::MusicAlbum: return GetValue("UIPanelMusicJukeBox_Title");
        default: return Currency::Of(Currency::OfReward(value)).name;
    }
}
