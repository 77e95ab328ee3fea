/*
 * Gives typed access to the flat object of a dialogue file and stops the reading with an exception
 * when a value doesn't fit. The getters go through Find, which adds the prefix.
 */
#include "dialogue/runtime/KeldFile.h"

#include <stdexcept>

#include "core/util/Helper.h"

KeldFile::KeldFile(const Json& file, std::string prefix) : prefix(std::move(prefix)) {
    if (!file.AsObject()) throw std::runtime_error("This is not a dialogue");
    uncounted = file.AsObject()->size();
    values.reserve(uncounted);
    // Nulls are left out, so a key with null counts as missing and gets the default value.
    for (const auto& [key, value] : *file.AsObject())
        if (!value.IsNull()) values[key] = &value;
}

const Json* KeldFile::Find(const std::string& key) const {
    auto found = values.find(prefix.empty() ? key : prefix + key);
    return found == values.end() ? nullptr : found->second;
}

template <class T>
const T& KeldFile::Get(const std::string& key, const T* (Json::*as)() const) const {
    const Json* value = Find(key);
    if (!value) throw std::runtime_error("'" + key + "' is missing");
    if (const T* fitting = (value->*as)()) return *fitting;
    throw std::runtime_error("'" + key + "' has a value of another type");
}

int KeldFile::GetInt(const std::string& key) const {
    return int(Get(key, &Json::AsInt));
}

// The default is for a missing key alone; a value of another type still throws.
int KeldFile::GetInt(const std::string& key, int otherwise) const {
    return Has(key) ? GetInt(key) : otherwise;
}

float KeldFile::GetFloat(const std::string& key) const {
    const Json* value = Find(key);
    // A whole number such as 2 may be held as an integer, which is accepted here before a double
    // is asked for.
    return value && value->AsInt() ? float(*value->AsInt()) : float(Get(key, &Json::AsDouble));
}

bool KeldFile::GetBool(const std::string& key) const {
    return Get(key, &Json::AsBool);
}

bool KeldFile::GetBool(const std::string& key, bool otherwise) const {
    return Has(key) ? GetBool(key) : otherwise;
}

const std::string& KeldFile::GetText(const std::string& key) const {
    return Get(key, &Json::AsText);
}

std::string KeldFile::GetText(const std::string& key, const char* otherwise) const {
    return Has(key) ? GetText(key) : otherwise;
}

std::string KeldFile::GetName(const std::string& key) const {
    return Helper::ExtractChapterName(GetText(key, ""));
}

// With 10 values in the file, counts of 4 and 5 leave 1, and a further count of 2 throws. The
// check for a negative number comes first, since the cast would turn it into a huge one.
int KeldFile::TakeCount(const std::string& key) {
    int count = GetInt(key);
    if (count < 0 || size_t(count) > uncounted)
        throw std::runtime_error("'" + key + "' counts more than the file holds");
    uncounted -= size_t(count);
    return count;
}

int KeldFile::TakeCount(const std::string& key, int otherwise) {
    return Has(key) ? TakeCount(key) : otherwise;
}
