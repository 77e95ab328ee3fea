#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Button.h"

// The way to those who make the game, and to what they promise.
class PanelSettingAbout : public Component {
public:
    CLASS(PanelSettingAbout, Component)
    FIELDS(aboutBtn, privacyBtn, userAgreementBtn)

    Ref<Button> aboutBtn, privacyBtn, userAgreementBtn;

protected:
    void Start() override;
};
