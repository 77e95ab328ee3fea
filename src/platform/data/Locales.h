#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/base/Event.h"

struct Locale {
    std::string code;  // "de", the folder of its texts in content/strings/
    std::string name;  // "Deutsch", as its speakers read it
    bool operator==(const Locale&) const = default;
};

// The languages that the game speaks, in the order of content/strings/locales.json. The first one is selected
// at the start, and lends its texts to those that miss some.
class Locales {
public:
    static const std::vector<Locale>& All();
    static const Locale& Selected();
    static void Select(std::string_view code);  // one that is not in the list changes nothing

    static Event<>& OnChanged();  // texts in the new language can be fetched
};
