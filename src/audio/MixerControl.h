#pragma once

#include "platform/ui/Slider.h"

// What the sliders of a mixing desk do. Their scene names these methods as listeners.
class MixerControl : public Component {
public:
    CLASS(MixerControl, Component)
    FIELDS(sliderMain)
    METHODS(SetMainVolume, SetMasterMusicVolume)

    void SetMainVolume(float sliderMainValue);     // is remembered
    void SetMasterMusicVolume(float sliderMusic);  // until the player's setting replaces it

    Ref<Slider> sliderMain;

protected:
    void Start() override;
};
