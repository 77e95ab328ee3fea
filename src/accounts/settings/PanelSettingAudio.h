#pragma once

#include "platform/object/Component.h"
#include "platform/ui/Slider.h"
#include "platform/ui/Text.h"

class SoundManager;

// How loud music and effects are, in five steps with a name each.
class PanelSettingAudio : public Component {
public:
    CLASS(PanelSettingAudio, Component)
    FIELDS(sfxSlider, bgmSlider, sfxName, musicName)
    METHODS(OnClickBGM)

    void OnClickBGM();  // for a button that no layout has yet: music off, or on again

    Ref<Slider> sfxSlider, bgmSlider;  // with a SliderPointerHandler each
    Ref<Text> sfxName, musicName;

protected:
    void OnEnable() override;
    void Start() override;

private:
    void Bind(Slider* slider, Text* text, const char* name, void (SoundManager::*setVolume)(float),
              const char* event, float& reported);

    float reportedMusic = 0, reportedEffects = 0;  // steps that the statistics know
};
