/*
 * Fetches the translation when the component is enabled, when its reference is set and when the
 * language changes, and passes it on through UpdateString, which a subclass may override.
 */
#include "platform/ui/LocalizedText.h"

#include "platform/ui/Text.h"

REGISTER_CLASS(LocalizedText)

void LocalizedText::SetReference(LocalizedString reference) {
    table = std::move(reference.table);
    entry = std::move(reference.entry);
    arguments = std::move(reference.arguments);
    Refresh();
}

void LocalizedText::Refresh() {
    LocalizedString::Result fetch = Reference().Fetch();
    if (fetch.success) UpdateString(fetch.text);
}

void LocalizedText::OnEnable() {
    Locales::OnChanged() += {this, &LocalizedText::Refresh};
    // The language may have changed while nothing was subscribed.
    Refresh();
}

void LocalizedText::OnDisable() {
    Locales::OnChanged() -= {this, &LocalizedText::Refresh};
}

void LocalizedText::UpdateString(const std::string& translated) {
    if (Text* text = GetComponent<Text>()) text->SetText(translated);
    OnUpdate(translated);
}
