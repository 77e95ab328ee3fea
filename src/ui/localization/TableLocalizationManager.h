#pragma once

#include <optional>
#include <unordered_map>

#include "core/engine/Singletons.h"
#include "platform/data/LocalizedString.h"
#include "platform/ui/Text.h"

// Texts from the string tables, in the player's language. A text on the screen whose content is the key of an
// entry shows its translation by itself, whether the content came from a template or from code:
//
//     label->SetText("TextYes");  // "Yes", "Ja", ...
//
// Texts that must not be touched, like names of players, say so: see TableLocalizedString.
class TableLocalizationManager : public SingletonPrefab<TableLocalizationManager> {
public:
    CLASS(TableLocalizationManager, Component)

    void Init();  // from now on texts are translated

    // The entry of the first table, by alphabet, that has this key, or none.
    std::optional<LocalizedString> GetLocalizedStringFromEntryReference(const std::string& entryReference);

    // Fills an entry's places {0}, {1} ... and writes it into the text, also after a change of language,
    // until the text gets other content. Arguments that are keys themselves are translated. `callback` gets
    // the final text.
    //
    //     G::TableLocalization()->SetStringFormat(label, {"String-UI-Popup", "UnlockPrice", {1500, "Keys"}});
    void SetStringFormat(Text* text, LocalizedString entry, Callback<std::string> callback = {});
    void ResetStringFormat(Text* text);  // it keeps what it shows, in every language

    // Gives the translation of a key at once; nothing for a text that is none.
    void GetLocalizedString(const std::string& text, const Callback<std::string>& callback);

    void
    AssignTableLocalizedStringComponent();  // for texts older than this object; later ones come by themselves

    const std::vector<Locale>& availableLanguages() const { return Locales::All(); }

    // The same as GetLocalizedStringFromEntryReference, for texts that may well be no key.
    std::optional<LocalizedString> FindEntry(const std::string& key);

protected:
    void Awake() override;

private:
    void OnTextChanged(Text* text);

    std::unordered_map<std::string, std::string> dictLocalization;  // the table of each key
};
