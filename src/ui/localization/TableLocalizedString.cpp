/*
 * Ties a text to an entry, either found by its content in UpdateStringReference or given by code
 * through SetFormat. Both end in SetReference, and UpdateString writes the translation. Writing
 * changes the text and so leads back here by way of the manager; isWriting and oldText keep that
 * from being taken for new content.
 */
#include "ui/localization/TableLocalizedString.h"

#include "platform/ui/Text.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(TableLocalizedString)

TableLocalizedString& TableLocalizedString::Of(Text* text) {
    return *text->object->GetOrAddComponent<TableLocalizedString>();
}

void TableLocalizedString::UpdateStringReference() {
    auto text = GetComponent<Text>();
    TableLocalizationManager* manager = G::TableLocalization();
    if (!text || !manager || isWriting || text->GetText() == oldText) return;

    // Other content ends a format that code has set: the flag and the callback go before the new
    // reference is set, because UpdateString reads both.
    oldText = IsSkipLocalization ? "" : text->GetText();
    isFormatted = false;
    onFormatted = {};
    SetReference(manager->FindEntry(oldText).value_or(LocalizedString()));
}

void TableLocalizedString::SetFormat(LocalizedString entry, Callback<std::string> callback) {
    isFormatted = true;
    onFormatted = std::move(callback);
    SetReference(std::move(entry));
}

void TableLocalizedString::SetPlainText(std::string content) {
    SetFormat({}, {});
    // Noted before the text is written, so that the change finds its content already dealt with. A
    // player called "Life" thus stays "Life", even if that is a key.
    oldText = content;
    if (auto text = GetComponent<Text>()) text->SetText(std::move(content));
}

void TableLocalizedString::SetCallback(Callback<const std::string&> callback) {
    OnUpdate.Clear();
    OnUpdate += std::move(callback);
}

LocalizedString TableLocalizedString::Reference() const {
    // The translations go into a copy. The stored arguments remain keys and can be translated
    // again for the next language.
    LocalizedString reference = Super::Reference();
    TableLocalizationManager* manager = G::TableLocalization();
    if (!manager) return reference;
    for (Variant& argument : reference.arguments)
        if (auto text = argument.Get<std::string>())
            if (auto known = manager->FindEntry(*text)) argument = known->Fetch().text;
    return reference;
}

void TableLocalizedString::UpdateString(const std::string& translated) {
    if (IsSkipLocalization && !isFormatted) return;
    isWriting = true;
    Super::UpdateString(translated);
    onFormatted(translated);
    isWriting = false;
    // Read back from the text instead of taken from the argument, as the callback may have changed
    // what it shows.
    if (auto text = GetComponent<Text>()) oldText = text->GetText();
}
