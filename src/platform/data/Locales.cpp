/*
 * Reads the list of languages from the content and keeps an index to the selected one. Select
 * moves the index and then raises the event, so listeners already see the new language. Selected
 * relies on the list never being empty.
 */
#include "platform/data/Locales.h"

#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"

namespace {

std::vector<Locale> ReadLocales() {
    std::vector<Locale> locales;
    std::string file = Folders::Content() + "/strings/locales.json";
    // A missing file just leaves the list empty, and an error in its JSON ends the reading;
    // English then steps in below.
    TryRun(file, [&] {
        std::optional<std::string> text = Files::Read(file);
        if (!text) return;
        Json json = Json::ParseContent(*text);
        const Json::Members* members = json.AsObject();
        if (!members) throw JsonError("expected {\"code\": \"name\", ...}");
        for (const auto& [code, name] : *members)
            locales.push_back({code, name.AsText() ? *name.AsText() : code});
    });
    if (locales.empty()) locales.push_back({"en", "English"});
    return locales;
}

struct LocalesState {
    std::vector<Locale> all = ReadLocales();
    size_t selected = 0;
    Event<> changed;
};

PerGame<LocalesState> localesState;

}  // namespace

const std::vector<Locale>& Locales::All() {
    return localesState->all;
}

const Locale& Locales::Selected() {
    return localesState->all[localesState->selected];
}

void Locales::Select(std::string_view code) {
    for (size_t i = 0; i < localesState->all.size(); ++i) {
        // Selecting the present language again raises no event, so nobody fetches texts for
        // nothing.
        if (localesState->all[i].code != code || i == localesState->selected) continue;
        localesState->selected = i;
        localesState->changed.Raise();
        return;
    }
}

Event<>& Locales::OnChanged() {
    return localesState->changed;
}
