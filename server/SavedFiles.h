#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/reflect/Json.h"

// What players saved: one small JSON file for each thing, written so that not even a power cut loses it.
//
//     UserSave user = saved.Read<UserSave>("users", userId);
//
// What nobody has saved yet begins with the seed data in `seedFile`: { "users": { "ann": { ... } } }.
// Names come from outside. Whatever they hold, there is no path traversal: they stay within their folder.
class SavedFiles {
public:
    explicit SavedFiles(std::string folder, std::string seedFile = "")
        : folder(std::move(folder)), seedFile(std::move(seedFile)) {}

    template <class T>
    T Read(const std::string& kind, const std::string& name) const {
        T record;
        return Read(kind, name, TypeOf<T>(), &record) ? record : T();
    }
    template <class T>
    void Write(const std::string& kind, const std::string& name, const T& record) {
        WriteText(PathOf(kind, name), WriteJson(record));
    }

    // The same for what has no record.
    Json ReadAny(const std::string& kind, const std::string& name) const;
    void WriteAny(const std::string& kind, const std::string& name, const Json& json) {
        WriteText(PathOf(kind, name), json.Write());
    }

    // Whether anything was ever saved there, also when it is damaged.
    bool IsKnown(const std::string& kind, const std::string& name) const;
    bool Delete(const std::string& kind, const std::string& name);

    std::vector<std::string> Names(const std::string& kind) const;  // of all that is saved

private:
    bool Read(const std::string& kind, const std::string& name, const TypeInfo& type, void* record) const;
    bool ReadSeed(const std::string& kind, const std::string& name, const TypeInfo& type, void* record) const;
    bool ReadText(const std::string& path, const std::function<void(const std::string&)>& parse) const;
    static void WriteText(const std::string& path, const std::string& text);
    std::string PathOf(const std::string& kind, const std::string& name) const;

    std::string folder, seedFile;
};
