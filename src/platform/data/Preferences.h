#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/PreferencesFile.h"
#include "platform/reflect/Json.h"

// The key-value store that outlasts the run: settings, flags, and the player's records as JSON text.
//
// What is set can be read back immediately. A flush hands what has changed to a thread of its own, which
// writes it in one transaction: after a crash the file holds a whole flush or the one before, never a
// mixture. A run that ends in good order waits until everything is written. Only one run at a time has a
// store.
class Preferences {
public:
    // `otherwise` is what an absent key gives, and one that holds another type.
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetText(std::string_view key, std::string_view otherwise = "");

    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string value);

    // A record as JSON text. Null when the key is absent or holds "" or "{}"; damaged text throws JsonError.
    template <class T>
    static std::shared_ptr<T> GetRecord(std::string_view key) {
        if (!HasRecord(key)) return nullptr;
        auto record = std::make_shared<T>();
        ReadRecord(key, TypeOf<T>(), record.get());
        return record;
    }
    template <class T>
    static void SetRecord(std::string_view key, const T& record) {
        SetText(key, WriteJson(record));
    }

    static bool Has(std::string_view key);
    static std::vector<std::string> Keys();
    static void Copy(std::string_view from, std::string_view to);  // whatever type it has
    static void Delete(std::string_view key);
    static void DeleteAll();
    // To go back to when the disk refuses what is set next.
    static PreferenceValues GetAll();
    static void SetAll(PreferenceValues values);

    // The file could not be read and was put aside, in this run or an earlier one: all keys of then are gone.
    static bool WereDamaged();
    // A part of the file was damaged when this run began: all values are those of an earlier time.
    static bool HaveLostChanges();

    static void Flush();
    // Returns when everything is on the disk: for code that ends the process without further ado. False when
    // the disk refuses.
    static bool FlushAndWait();
    // The latest flush failed: the disk is full or the folder read-only. The next one retries with all that
    // is missing.
    static bool IsDiskRefusing();

    // What keeps this run from the store: it finds it empty and changes nothing.
    enum class Obstacle { None, OtherRun, Unreadable };
    static Obstacle FindObstacle();

private:
    static bool HasRecord(std::string_view key);
    static void ReadRecord(std::string_view key, const TypeInfo& type, void* record);
};
