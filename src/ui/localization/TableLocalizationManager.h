#pragma once

#include <optional>
#include <unordered_map>

#include "core/engine/Singletons.h"
#include "platform/data/LocalizedString.h"
#include "platform/ui/Text.h"

// A name or another text of a player's, as an argument of SetStringFormat: it is not translated.
struct PlainText {
    explicit PlainText(std::string text) : text(std::move(text)) {}
    std::string ToString() const { return text; }
    std::string text;
};

// Texts from the string tables, in the player's language. A text on the screen whose content is the key of an
// entry shows its translation by itself, whether the content came from a template or from code:
//
//     label->SetText("TextYes");  // "Yes", "Ja", ...
//
// Texts that players and authors wrote may happen to be a key, too ("OK", "Life"). Say that they are none:
//
//     TableLocalizationManager::SetPlainText(label, player.Name);
//     G::TableLocalization()->SetStringFormat(label, {"String-General", "Hello", {PlainText(player.Name)}});
//
// Labels that show nothing else say it in their template: see TableLocalizedString.
class TableLocalizationManager : public SingletonPrefab<TableLocalizationManager> {
public:
    CLASS(TableLocalizationManager, Component)

    void Init();  // takes the player's language

    // The entry of the first table, by alphabet, that has this key, or none.
    std::optional<LocalizedString> GetLocalizedStringFromEntryReference(const std::string& entryReference);

    // Fills an entry's placeholders {0}, {1} ... and writes it into the text, also after a change of
    // language, until the text gets other content. Arguments that are keys themselves are translated.
    // `callback` gets the final text.
    //
    //     G::TableLocalization()->SetStringFormat(label, {"String-UI-Popup", "UnlockPrice", {1500, "Keys"}});
    void SetStringFormat(Text* text, LocalizedString entry, Callback<std::string> callback = {});
    void ResetStringFormat(Text* text);  // it keeps what it shows, in every language

    // Writes this content as it is, in every language, until the text gets other content. Also for texts that
    // appear letter by letter, whose beginning may be a key.
    static void SetPlainText(Text* text, std::string content);

    // The translation of a key; any other text as it is.
    std::string GetLocalizedString(const std::string& text);

    // For texts older than this object; later ones come by themselves.
    void AssignTableLocalizedStringComponent();

    const std::vector<Locale>& availableLanguages() const { return Locales::All(); }

    // The same as GetLocalizedStringFromEntryReference, for texts that may well be no key.
    std::optional<LocalizedString> FindEntry(const std::string& key);

protected:
    void Awake() override;

private:
    void OnTextChanged(Text* text);

    std::unordered_map<std::string, std::string> dictLocalization;  // the table of each key
};

namespace G {
TableLocalizationManager* TableLocalization();  // null while the game quits
}
