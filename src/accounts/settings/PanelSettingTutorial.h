#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Toggle.h"

// Whether the game explains itself.
class PanelSettingTutorial : public Component {
public:
    CLASS(PanelSettingTutorial, Component)
    FIELDS(tutorialToggles)

    std::vector<Ref<Toggle>> tutorialToggles;  // on, off

protected:
    void OnEnable() override;
    void Start() override;
};
