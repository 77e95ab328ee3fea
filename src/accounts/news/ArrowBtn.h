#pragma once

#include "platform/ui/Button.h"

// An arrow that turns the news over. Each story has its own.
class ArrowBtn : public Component {
public:
    CLASS(ArrowBtn, Component)
    FIELDS(btn, img, normalArrow, pressedArrow)

    void SetUsable(bool usable) { usable ? Enable() : Disable(); }
    void Enable();
    void Disable();  // pale, and takes no presses

    Ref<Button> btn;
    Ref<Image> img;
    std::shared_ptr<Sprite> normalArrow, pressedArrow;

protected:
    void OnEnable() override;
};
