#pragma once

#include "platform/ui/Image.h"

// A picture to press. Panels tell their pictures apart by ID. Content binds the object's button to it:
// "Button": { "onClick": "ButtonImage.UI_ButtonPressed" }
class ButtonImage : public Component {
public:
    CLASS(ButtonImage, Component)
    FIELDS(ID)
    METHODS(UI_ButtonPressed)

    void SetSprite(std::shared_ptr<Sprite> sprite);
    virtual void Show() { object->SetActive(true); }
    virtual void Hide() { object->SetActive(false); }
    virtual void UI_ButtonPressed() { OnEventButtonPressed(this); }

    Event<ButtonImage*> OnEventButtonPressed;
    std::string ID;
};
