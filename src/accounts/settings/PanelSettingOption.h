#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Slider.h"
#include "platform/ui/Toggle.h"

// The first page of the older settings: volumes and vibration.
class PanelSettingOption : public Component {
public:
    CLASS(PanelSettingOption, Component)
    FIELDS(sfxSlider, bgmSlider, toggleVibrate_On, toggleVibrate_Off)
    METHODS(OnClickBGM)

    void OnClickBGM();  // for a button that no layout has yet: music off, or on again

    Ref<Slider> sfxSlider, bgmSlider;
    Ref<Toggle> toggleVibrate_On, toggleVibrate_Off;

protected:
    void OnEnable() override;
    void Start() override;

private:
    void OnMusicChanged(float value);
    void OnEffectsChanged(float value);
};
