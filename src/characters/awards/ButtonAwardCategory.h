#pragma once

#include "characters/Vote.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// An award that the cast competes for, in the row of all.
class ButtonAwardCategory : public Component {
public:
    CLASS(ButtonAwardCategory, Component)
    FIELDS(imageCharacter, imageButton, textCategory)
    METHODS(UI_ButtonPressed)

    void Init(::Vote& vote, std::shared_ptr<Sprite> sprite = {});  // whoever it will be, without a sprite
    bool IsActive() const { return _isActive; }
    void SetActive(bool isActive);  // the chosen one
    void UI_ButtonPressed();

    // Whoever hears it decides whether it is chosen.
    Event<ButtonAwardCategory&> OnAwardCategorySelected;

    Ref<Image> imageCharacter, imageButton;
    Ref<Text> textCategory;
    Ref<::Vote> Vote;

private:
    bool _isActive = false;
};
