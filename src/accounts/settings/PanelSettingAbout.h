#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Button.h"

// The page of the older settings with what there is to read about the game.
class PanelSettingAbout : public Component {
public:
    CLASS(PanelSettingAbout, Component)
    FIELDS(aboutBtn, privacyBtn, userAgreementBtn)

    Ref<Button> aboutBtn, privacyBtn, userAgreementBtn;

protected:
    void Start() override;
};
