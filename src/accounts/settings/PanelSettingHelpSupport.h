#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Button.h"

class PanelSettingHelpSupport : public Component {
public:
    CLASS(PanelSettingHelpSupport, Component)
    FIELDS(mailToBtn)

    Ref<Button> mailToBtn;

protected:
    void Start() override;
};
