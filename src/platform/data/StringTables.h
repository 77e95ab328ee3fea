#pragma once

#include <string>
#include <string_view>
#include <vector>

// The texts of the game and their translations: content/strings/LOCALE/TABLE.json holds {"key": "text", ...}.
class StringTables {
public:
    static const std::vector<std::string>& Names();                // "String-UI-Main", ..., by alphabet
    static std::vector<std::string> Keys(std::string_view table);  // in the order of the file
    // In the selected language, else in the first one; null when there is no such entry.
    static const std::string* Find(std::string_view table, std::string_view key);
};
