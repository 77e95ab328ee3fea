/*
 * Fills the list with one entry for each locale, made from a template, and remembers the marked
 * one in currentLanguageButton. A press applies the language at once through Choose, so Close has
 * nothing to confirm: it updates the opener's title, if there is one, and hides the panel.
 */
#include "accounts/settings/UIPanelLanguageSelection.h"

#include "menus/UIManager.h"
#include "platform/data/Locales.h"
#include "platform/object/Template.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(UIPanelLanguageSelection)

void UIPanelLanguageSelection::OnEnable() {
    if (UIManager* ui = G::UI()) ui->AddAndroidQueue({this, &UIPanelLanguageSelection::Close});
}

void UIPanelLanguageSelection::OnDisable() {
    // Names the same object and method as OnEnable did, so that the entry added there is the one
    // taken out.
    if (UIManager* ui = G::UI()) ui->RemoveAndroidQueue({this, &UIPanelLanguageSelection::Close});
}

void UIPanelLanguageSelection::Start() {
    for (const Locale& language : Locales::All()) AddLanguage(language);
    doneButton->OnClick += {this, &UIPanelLanguageSelection::Close};
}

void UIPanelLanguageSelection::AddLanguage(const Locale& language) {
    Ref<ButtonSelectLanguage> entry = Instantiate(languageButton.Get(), LanguageContainer);
    entry->object->name = language.code;
    bool isSelected = language == Locales::Selected();
    entry->Init(language.name, isSelected);
    if (isSelected) currentLanguageButton = entry;
    // The code is copied into the handler, because the handler outlives the reference to the
    // locale.
    entry->button->OnClick += {this, [this, entry, code = language.code] { Choose(entry, code); }};
}

void UIPanelLanguageSelection::Choose(Ref<ButtonSelectLanguage> pressed, const std::string& code) {
    // Deselecting comes first, so that pressing the current entry again leaves it selected. There
    // is no current entry if the selected locale was not in the list.
    if (currentLanguageButton) currentLanguageButton->Deselect();
    currentLanguageButton = pressed;
    pressed->Select();
    Locales::Select(code);
    G::Localization().FollowLocale();  // the saved language may be one that the game has no more
}

void UIPanelLanguageSelection::Close() {
    if (languageTitle) languageTitle->SetText(Locales::Selected().name);
    object->SetActive(false);
}
