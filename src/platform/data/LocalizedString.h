#pragma once

#include <string>
#include <utility>

#include "platform/data/Locales.h"
#include "platform/reflect/Variant.h"

// A text that follows the selected language: an entry of a string table, and what fills its placeholders {0}
// and {1}.
//
//     LocalizedString price("String-UI-Popup", "UnlockPrice", {1500, "Keys"});
//     if (auto fetch = price.Fetch(); fetch.success) label->SetText(fetch.text);
struct LocalizedString {
    std::string table;
    std::string entry;
    Variants arguments;

    LocalizedString() = default;
    LocalizedString(std::string table, std::string entry, Variants arguments = {})
        : table(std::move(table)), entry(std::move(entry)), arguments(std::move(arguments)) {}

    bool IsEmpty() const { return entry.empty(); }

    struct Result {
        bool done = true;  // the tables lie on the device, so the result is there immediately
        bool success = false;
        std::string text;
    };
    Result Fetch() const;

    // Raised when the language has changed: fetch again.
    static Event<>& OnChanged() { return Locales::OnChanged(); }
};
