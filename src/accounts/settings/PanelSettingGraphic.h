#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Toggle.h"

// Whether pictures are loaded in their full size.
class PanelSettingGraphic : public Component {
public:
    CLASS(PanelSettingGraphic, Component)
    FIELDS(toggleHD_On, toggleHD_Off)

    Ref<Toggle> toggleHD_On, toggleHD_Off;

protected:
    void Start() override;
};
