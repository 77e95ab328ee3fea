/*
 * Keeps an index from each key of the string tables to its table and listens to every text change.
 * A text whose content is a key gets a TableLocalizedString on its object, and that component does
 * the binding and writing; the manager only looks keys up and hands entries over. Awake has to
 * fill the index before it subscribes, since FindEntry reads nothing else.
 */
#include "ui/localization/TableLocalizationManager.h"

#include "core/records/save/ConfigData.h"
#include "platform/data/StringTables.h"
#include "platform/object/Scenes.h"
#include "platform/text/Utf8.h"
#include "platform/ui/InputField.h"
#include "saves/DataManager.h"
#include "ui/localization/TableLocalizedString.h"

REGISTER_CLASS(TableLocalizationManager)

TableLocalizationManager* G::TableLocalization() {
    return TableLocalizationManager::Instance();
}

// The player's own words are never translated.
static bool IsTyped(const Text* text) {
    // Only the widget that holds the field's input counts. Other texts inside the same field, such
    // as a hint, are still translated.
    auto field = text->object->GetComponentInParents<InputField>();
    return field && field->textWidget == text;
}

void TableLocalizationManager::Awake() {
    // emplace keeps the first table that brings a key: if "OK" is in two tables, the one that
    // Names() lists first wins and the later one is ignored.
    for (const std::string& table : StringTables::Names())
        for (std::string& key : StringTables::Keys(table)) dictLocalization.emplace(std::move(key), table);
    // Changes from here on arrive by the event; the sweep after it catches the texts that were
    // already in the scenes.
    Text::OnAnyChanged() += {this, &TableLocalizationManager::OnTextChanged};
    AssignTableLocalizedStringComponent();
}

void TableLocalizationManager::Init() {
    // Before the database tells which languages there are, as the loading screen speaks, too.
    Locales::Select(Utf8::ToLower(G::Data().ConfigData->Lang));
}

// ---- Texts on the screen

void TableLocalizationManager::AssignTableLocalizedStringComponent() {
    for (Scene* scene : Scenes::All())
        for (SceneObject* root : scene->Roots())
            for (Text* text : root->GetComponentsInChildren<Text>(Inactive::Include)) OnTextChanged(text);
}

void TableLocalizationManager::OnTextChanged(Text* text) {
    // A text that already has a binding is told of each change, even to content that is no key, so
    // that it can let go of its former entry. A LocalizedText of another class looks after itself
    // and is left alone.
    if (auto present = text->GetComponent<LocalizedText>()) {
        if (auto binding = dynamic_cast<TableLocalizedString*>(present)) binding->UpdateStringReference();
        return;
    }
    // The component is added only once the content proves to be a key. Looking that up comes
    // first, as it spares most texts the search through their parents.
    if (FindEntry(text->GetText()) && !IsTyped(text)) TableLocalizedString::Of(text).UpdateStringReference();
}

void TableLocalizationManager::SetStringFormat(Text* text, LocalizedString entry,
                                               Callback<std::string> callback) {
    if (!text) return;
    // A missing entry is only reported and still set. An empty one is no mistake:
    // ResetStringFormat passes it to unbind the text.
    if (!entry.IsEmpty() && !StringTables::Find(entry.table, entry.entry))
        CDebug::LogWarning("[LocalizationManager].SetStringFormat: there is no '", entry.entry, "' in ",
                           entry.table);
    TableLocalizedString::Of(text).SetFormat(std::move(entry), std::move(callback));
}

void TableLocalizationManager::ResetStringFormat(Text* text) {
    SetStringFormat(text, {});
}

void TableLocalizationManager::SetPlainText(Text* text, std::string content) {
    if (text) TableLocalizedString::Of(text).SetPlainText(std::move(content));
}

// ---- Entries

std::optional<LocalizedString> TableLocalizationManager::FindEntry(const std::string& key) {
    auto found = dictLocalization.find(key);
    if (found == dictLocalization.end()) return {};
    return LocalizedString(found->second, key);
}

std::optional<LocalizedString> TableLocalizationManager::GetLocalizedStringFromEntryReference(
    const std::string& entryReference) {
    std::optional<LocalizedString> entry = FindEntry(entryReference);
    if (!entry)
        CDebug::LogWarning("[LocalizationManager].GetLocalizedStringFromEntryReference FAILED [",
                           entryReference, "]");
    return entry;
}

// Translates once and binds nothing, so the caller has to ask again after a change of language.
std::string TableLocalizationManager::GetLocalizedString(const std::string& text) {
    std::optional<LocalizedString> entry = FindEntry(text);
    return entry ? entry->Fetch().text : text;
}
