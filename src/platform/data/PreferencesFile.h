#pragma once

#include <map>
#include <memory>
#include <string>
#include <variant>

#include "platform/data/Sqlite.h"

// Texts are shared with the thread that writes them, since copying a long one takes too much of a frame.
using SharedText = std::shared_ptr<const std::string>;
using PreferenceValue = std::variant<std::monostate, int, float, SharedText>;  // monostate: no such key
using PreferenceValues = std::map<std::string, PreferenceValue, std::less<>>;

// The SQLite database that Preferences keep their values in. It is made by the first write.
class PreferencesFile {
public:
    explicit PreferencesFile(std::string path) : path(std::move(path)) {}
    PreferencesFile(const PreferencesFile&) = delete;

    // A damaged file is renamed and reported, and gives no values. Throws when a sound one is not readable.
    PreferenceValues Load();
    bool WasDamaged() const;  // in this run or an earlier one
    bool HasLostChanges() const { return hasLostChanges; }
    void Write(const PreferenceValues& changes);  // all or nothing; throws when it fails

private:
    void Open();
    void Make();
    void OpenToRead();
    void Close();
    PreferenceValues ReadAll();
    void PutAside(const std::string& reason);

    std::string path;
    Sqlite database;
    bool hasLostChanges = false;
    bool isOpen = false;  // all of it: a first attempt may have failed half way
};
