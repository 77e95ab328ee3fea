#pragma once

#include "platform/draw/Particles.h"
#include "platform/ui/Button.h"

// Emits particles at each press of a button.
class ButtonClickListener : public Component {
public:
    CLASS(ButtonClickListener, Component)
    FIELDS(clickedParticle, uiButton)
    OPTIONAL(uiButton)

    Ref<Particles> clickedParticle;
    Ref<Button> uiButton;

protected:
    void Start() override;

private:
    void OnClick();
};
