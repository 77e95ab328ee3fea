#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "platform/reflect/Json.h"

// The values of a dialogue file by their key. A file is one flat object: "pd_" begins what belongs to a line
// or an option, "ac_" an action, and numbers say which one. What is missing or of another type throws.
class KeldFile {
public:
    // `prefix` stands before every key; the file has to outlive this.
    explicit KeldFile(const Json& file, std::string prefix = "");

    bool Has(const std::string& key) const { return Find(key); }
    int GetInt(const std::string& key) const;
    int GetInt(const std::string& key, int otherwise) const;
    float GetFloat(const std::string& key) const;
    bool GetBool(const std::string& key) const;
    bool GetBool(const std::string& key, bool otherwise) const;
    const std::string& GetText(const std::string& key) const;
    std::string GetText(const std::string& key, const char* otherwise) const;
    // Authors name files, with folder and extension; this is the name alone.
    std::string GetName(const std::string& key) const;

    // How many things follow. Each takes at least one value, so that all counts together cannot exceed the
    // values in the file: nobody waits or runs out of memory for a hostile number.
    int TakeCount(const std::string& key);
    int TakeCount(const std::string& key, int otherwise);

private:
    const Json* Find(const std::string& key) const;
    template <class T>
    const T& Get(const std::string& key, const T* (Json::*as)() const) const;

    std::string prefix;
    std::unordered_map<std::string_view, const Json*> values;
    size_t uncounted;
};
