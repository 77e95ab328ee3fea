#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Button.h"

// The page of the settings with what there is to read about the game.
class PanelSettingAboutNew : public Component {
public:
    CLASS(PanelSettingAboutNew, Component)
    FIELDS(termButton, privacyButton, creditsButton)

    Ref<Button> termButton, privacyButton, creditsButton;

protected:
    void Start() override;
};
