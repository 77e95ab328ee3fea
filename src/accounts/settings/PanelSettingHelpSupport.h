#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Button.h"

// The page of the older settings where players find help: a letter to the support.
class PanelSettingHelpSupport : public Component {
public:
    CLASS(PanelSettingHelpSupport, Component)
    FIELDS(mailToBtn)

    Ref<Button> mailToBtn;

protected:
    void Start() override;
};
