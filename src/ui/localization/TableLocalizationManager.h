#pragma once

#include <optional>

#include "core/engine/Singletons.h"
#include "platform/data/LocalizedString.h"
#include "platform/ui/Text.h"

// Texts from the string tables, in the player's language. A text on the screen whose content is an entry's
// key shows its translation by itself; see TableLocalizedString.
class TableLocalizationManager : public SingletonPrefab<TableLocalizationManager> {
public:
    CLASS(TableLocalizationManager, Component)

    void Init();

    // The entry of the first table that has this key, or none.
    std::optional<LocalizedString> GetLocalizedStringFromEntryReference(const std::string& entryReference);

    // Fills an entry's places {0}, {1} ... and writes it into the text, also after a change of language.
    // Arguments that are keys themselves are translated. `callback` gets the final text.
    void SetStringFormat(Text* text, LocalizedString entry, Callback<std::string> callback = {});

    void AssignTableLocalizedStringComponent();  // binds all texts that are new on the screen, a moment later
};
