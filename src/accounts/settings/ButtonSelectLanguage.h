#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// One language in the list of languages.
class ButtonSelectLanguage : public Component {
public:
    CLASS(ButtonSelectLanguage, Component)
    FIELDS(languageText, selectedGO, button)

    void Init(const std::string& language, bool isSelected);
    void Select() { selectedGO->SetActive(true); }
    void Deselect() { selectedGO->SetActive(false); }
    bool IsSelected() const { return selectedGO->IsActiveSelf(); }

    Ref<Text> languageText;
    Ref<SceneObject> selectedGO;  // marks the chosen one
    Ref<Button> button;
};
