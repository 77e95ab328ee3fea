#pragma once

#include "core/engine/Singletons.h"
#include "platform/data/Preferences.h"

// The small values and records that stay on the device, read and written as G::Save().
//
// A set can be read back immediately and goes to the disk immediately, except for texts: these go with the
// next flush of any kind unless `saveImmediately` is set.
class SaveDataManager : public Singleton<SaveDataManager> {
public:
    void SetInteger(const std::string& key, int value);
    int GetInteger(const std::string& key, int otherwise = 0) const;
    void SetFloat(const std::string& key, float value);
    float GetFloat(const std::string& key) const;
    void SetString(const std::string& key, const std::string& value, bool saveImmediately = false);
    // With `writeDefaultIfEmpty` a key that holds an empty text receives `otherwise`.
    std::string GetString(const std::string& key, const std::string& otherwise = "",
                          bool writeDefaultIfEmpty = false);

    // Null when there is no such record. Throws JsonError when it is damaged.
    template <class T>
    std::shared_ptr<T> GetData(const std::string& key) const {
        return Preferences::GetRecord<T>(key);
    }
    template <class T>
    void SetData(const std::string& key, const T& record) {
        Preferences::SetRecord(key, record);
        Preferences::Flush();
    }

    bool HasKey(const std::string& key) const;
    void Reset();  // deletes everything, the player's records too
};

namespace G {
SaveDataManager& Save();
}
