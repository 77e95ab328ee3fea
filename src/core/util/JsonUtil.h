#pragma once

#include "platform/reflect/Json.h"

// Records and lists of them as JSON text.
class JsonUtil {
public:
    template <class T>
    using JsonWrapper = JsonArray<T>;  // {"array":[...]}

    template <class T>
    static T FromJSON(std::string_view text) {
        return ReadJson<T>(text);
    }
    template <class T>
    static std::vector<T> FromJSONArray(std::string_view text) {  // "[...]"
        return ReadJsonArray<T>(text);
    }
    template <class T>
    static std::vector<T> FromJSONList(std::string_view text) {
        return ReadJsonArray<T>(text);
    }

    // An object whose only member "array" is the list; the empty text for an empty list.
    template <class T>
    static std::string ToJSON(const std::vector<T>& list) {
        return WriteJsonArray(list);
    }
    // {"key":"value",...} in the given order; the empty text when there are none.
    static std::string ToJSONObject(const std::vector<std::pair<std::string, std::string>>& texts) {
        return texts.empty() ? "" : Json(Json::Members(texts.begin(), texts.end())).Write();
    }
};
