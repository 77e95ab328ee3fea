/*
 * Passes reads and writes on to Preferences and holds no values of its own, so code that uses
 * Preferences directly works on the same entries.
 */
#include "saves/SaveDataManager.h"

SaveDataManager& G::Save() {
    return SaveDataManager::Instance();
}

void SaveDataManager::SetInteger(const std::string& key, int value) {
    Preferences::SetInt(key, value);
    Preferences::Flush();
}

int SaveDataManager::GetInteger(const std::string& key, int otherwise) const {
    return Preferences::GetInt(key, otherwise);
}

void SaveDataManager::SetFloat(const std::string& key, float value) {
    Preferences::SetFloat(key, value);
    Preferences::Flush();
}

float SaveDataManager::GetFloat(const std::string& key) const {
    return Preferences::GetFloat(key);
}

void SaveDataManager::SetString(const std::string& key, const std::string& value, bool saveImmediately) {
    Preferences::SetText(key, value);
    if (saveImmediately) Preferences::Flush();
}

std::string SaveDataManager::GetString(const std::string& key, const std::string& otherwise,
                                       bool writeDefaultIfEmpty) {
    std::string text = Preferences::GetText(key, otherwise);
    // Only a text that came back empty is replaced. GetText was given `otherwise` too, so when it
    // answers with that default, the default is returned here without being written.
    if (!writeDefaultIfEmpty || !text.empty() || otherwise.empty()) return text;
    SetString(key, otherwise, true);
    return otherwise;
}

bool SaveDataManager::HasKey(const std::string& key) const {
    return Preferences::Has(key);
}

// The games and buyer notes of KeptGames lie in the same store and go as well.
void SaveDataManager::Reset() {
    CDebug::Log("[SaveDataManager].Reset()");
    Preferences::DeleteAll();
    Preferences::Flush();
}
