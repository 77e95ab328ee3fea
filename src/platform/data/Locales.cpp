#include "platform/data/Locales.h"

#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"

namespace {

std::vector<Locale> ReadLocales() {
    std::vector<Locale> locales;
    std::string file = Folders::Content() + "/strings/locales.json";
    Guarded(file, [&] {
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

struct State {
    std::vector<Locale> all = ReadLocales();
    size_t selected = 0;
    Event<> changed;
};

PerGame<State> state;

}  // namespace

const std::vector<Locale>& Locales::All() {
    return state->all;
}

const Locale& Locales::Selected() {
    return state->all[state->selected];
}

void Locales::Select(std::string_view code) {
    for (size_t i = 0; i < state->all.size(); ++i) {
        if (state->all[i].code != code || i == state->selected) continue;
        state->selected = i;
        state->changed.Raise();
        return;
    }
}

Event<>& Locales::OnChanged() {
    return state->changed;
}
