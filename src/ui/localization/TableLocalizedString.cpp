#include "ui/localization/TableLocalizedString.h"

#include "core/engine/G.h"
#include "platform/ui/Text.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(TableLocalizedString)

TableLocalizedString& TableLocalizedString::Of(Text* text) {
    auto present = text->GetComponent<TableLocalizedString>();
    return present ? *present : *text->object->AddComponent<TableLocalizedString>();
}

void TableLocalizedString::UpdateStringReference() {
    auto text = GetComponent<Text>();
    TableLocalizationManager* manager = G::TableLocalization();
    if (IsSkipLocalization || !text || !manager) return;
    if (!entry.empty() && IsTranslation(text->GetText())) return;

    onFormatted = {};
    SetReference(manager->FindEntry(text->GetText()).value_or(LocalizedString()));
}

// Whether the content is our own work: in the former language if the text was not shown since, or that of the
// text from which this one was copied.
bool TableLocalizedString::IsTranslation(const std::string& content) const {
    return content == oldText || content == Reference().Fetch().text;
}

void TableLocalizedString::SetFormat(LocalizedString entry, Callback<std::string> callback) {
    IsSkipLocalization = false;
    onFormatted = std::move(callback);
    SetReference(std::move(entry));
}

void TableLocalizedString::SetCallback(Callback<const std::string&> callback) {
    OnUpdate.Clear();
    OnUpdate += std::move(callback);
}

LocalizedString TableLocalizedString::Reference() const {
    LocalizedString reference = Super::Reference();
    TableLocalizationManager* manager = G::TableLocalization();
    if (!manager) return reference;
    for (Variant& argument : reference.arguments)
        if (auto text = argument.Get<std::string>())
            if (auto known = manager->FindEntry(*text)) argument = known->Fetch().text;
    return reference;
}

void TableLocalizedString::UpdateString(const std::string& translated) {
    if (IsSkipLocalization) return;
    oldText = translated;
    Super::UpdateString(translated);
    onFormatted(translated);
}
