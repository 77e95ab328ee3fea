/*
 * Writes the given text and sets the mark that IsSelected reads back.
 */
#include "accounts/settings/ButtonSelectLanguage.h"

REGISTER_CLASS(ButtonSelectLanguage)

void ButtonSelectLanguage::Init(const std::string& language, bool isSelected) {
    languageText->SetText(language);
    selectedGO->SetActive(isSelected);
}
