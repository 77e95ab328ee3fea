#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/util/TextUtil.h"
#include "platform/reflect/Variant.h"

// Taking texts apart and putting them together. Part of GameUtil.
class TextTools {
public:
    static std::string ToCamelCase(std::string_view text, bool trim = false) {  // `trim` drops all spaces
        return TextUtil::ToCamelCase(text, trim);
    }
    static std::string toStringCap(std::string_view text, int maximum);  // the first `maximum` characters
    // Replaces ; / " ' . , ( ) * & ^ % $ # @ ! and those of `extraCharacters`.
    static std::string EscapeSpecialChar(std::string_view text, std::string_view extraCharacters = "",
                                         std::string_view replacement = "");

    static std::vector<std::pair<std::string, std::string>> ParseQueryString(std::string_view query);
    // A quick look into a flat JSON text: the first place where the key occurs counts, whatever its case.
    static std::optional<std::string> GetJsonValue(std::string_view json, std::string_view key);

    // A history names IDs in their order: ".3.5.2.". Adding one that it holds cuts it back to before that.
    static std::string GenerateHistoryString(std::string history, int id);
    static bool ExistsInHistory(std::string_view history, int id);

    // The entries one a line, for the log.
    template <class List>
    static std::string GenerateJSONList(const List& list) {
        std::string text = "\n\t[";
        for (const auto& entry : list) text += "\n\t\t" + ToText(entry) + ",";
        if (text.back() == ',') text.pop_back();
        return text + "\n\t]";
    }
};
