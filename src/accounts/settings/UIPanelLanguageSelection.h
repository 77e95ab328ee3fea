#pragma once

#include "accounts/settings/ButtonSelectLanguage.h"

struct Locale;

// The list in which the player chooses the language. The whole game follows at the press.
class UIPanelLanguageSelection : public Component {
public:
    CLASS(UIPanelLanguageSelection, Component)
    FIELDS(languageButton, LanguageContainer, doneButton, languageTitle)
    OPTIONAL(languageTitle)

    Ref<ButtonSelectLanguage> languageButton;  // a template
    Ref<SceneObject> LanguageContainer;
    Ref<Button> doneButton;
    Ref<Text> languageTitle;  // of the screen that opened this one: names the chosen language

protected:
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

private:
    void AddLanguage(const Locale& language);
    void Choose(Ref<ButtonSelectLanguage> pressed, const std::string& code);
    void Close();

    Ref<ButtonSelectLanguage> currentLanguageButton;
};
