#pragma once

#include <concepts>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "platform/reflect/TypeInfo.h"

// Serialization: reading and writing records as JSON text.
//
// Writing: fields in their declared order, no white space, enumerations as numbers, absent records with
// default values. Reading: unknown members are passed over; missing ones and null keep what the record holds;
// lists of shared records leave null out; numbers are accepted for texts and numeric texts for numbers.

// What is wrong, and where: "line 3, column 14: ...".
class JsonError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Runs `step`, which reads this file. What is wrong there is told with its name.
template <class Step>
auto ReadingFile(const std::string& file, Step&& step) {
    try {
        return step();
    } catch (const JsonError& error) {
        throw JsonError(file + ": " + error.what());
    }
}

std::string WriteJson(const TypeInfo& type, const void* value);
// Throws JsonError; what came before the error has been read by then.
void ReadJson(std::string_view text, const TypeInfo& type, void* value);

template <class T>
std::string WriteJson(const T& record) {
    return WriteJson(TypeOf<T>(), &record);
}
template <class T>
void ReadJson(std::string_view text, T& into) {
    ReadJson(text, TypeOf<T>(), &into);
}
template <class T>
T ReadJson(std::string_view text) {
    T record;
    ReadJson(text, TypeOf<T>(), &record);
    return record;
}

// {"array":[...]}, and the empty text for an empty list. Reads both this form and a bare array.
template <class T>
std::string WriteJsonArray(const std::vector<T>& list) {
    return list.empty() ? "" : "{\"array\":" + WriteJson(list) + "}";
}
template <class T>
std::vector<T> ReadJsonArray(std::string_view text);

// Any JSON value, for documents without a fixed form. Members keep their order; a repeated key's last value
// wins. Nothing is converted: a number without point or exponent is an int64, every other one a double.
class Json {
public:
    using List = std::vector<Json>;
    using Members = std::vector<std::pair<std::string, Json>>;

    Json() = default;  // null
    Json(bool value) : value(value) {}
    Json(int value) : value(int64_t(value)) {}
    Json(int64_t value) : value(value) {}
    Json(double value) : value(value) {}
    Json(std::string value) : value(std::move(value)) {}
    Json(const char* value) : value(std::string(value)) {}
    Json(List value) : value(std::move(value)) {}
    Json(Members value) : value(std::move(value)) {}

    static Json Parse(std::string_view text);  // throws JsonError
    static bool IsValid(std::string_view text);
    // For files written by hand: also takes // and /* */ comments, and a comma after the last element.
    static Json ParseContent(std::string_view text);
    std::string Write() const;

    bool IsNull() const { return value.index() == 0; }
    const bool* AsBool() const { return std::get_if<bool>(&value); }
    const int64_t* AsInt() const { return std::get_if<int64_t>(&value); }
    const double* AsDouble() const { return std::get_if<double>(&value); }
    const std::string* AsText() const { return std::get_if<std::string>(&value); }
    const List* AsList() const { return std::get_if<List>(&value); }
    const Members* AsObject() const { return std::get_if<Members>(&value); }

    const Json* Find(std::string_view key) const;  // null when absent or not an object
    void Set(std::string key, Json member);        // null becomes an object

    // Where the value began in its file, for messages; 0 when it came from nowhere.
    int line = 0;
    [[noreturn]] void Fail(const std::string& problem) const;  // throws a JsonError that names this line

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, List, Members> value;
};

// The same for a value that is already parsed: ReadJson(*response.Find("amount"), amount).
void ReadJson(const Json& json, const TypeInfo& type, void* value);
template <std::same_as<Json> Parsed, class T>
void ReadJson(const Parsed& json, T& into) {
    ReadJson(json, TypeOf<T>(), &into);
}

template <class T>
struct JsonArray {
    std::vector<T> array;
    FIELDS(array)
};
template <class T>
std::vector<T> ReadJsonArray(std::string_view text) {
    std::vector<T> list;
    if (text.empty()) return list;
    size_t first = text.find_first_not_of(" \t\r\n");
    if (first != text.npos && text[first] == '[') {
        ReadJson(text, list);
        return list;
    }
    return ReadJson<JsonArray<T>>(text).array;
}
