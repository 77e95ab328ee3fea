/*
 * Turns linear slider values into decibels for the mixer, and keeps the main volume in the
 * preferences.
 */
#include "audio/MixerControl.h"

#include <cmath>

#include "platform/audio/AudioMixer.h"
#include "platform/data/Preferences.h"

REGISTER_CLASS(MixerControl)

static constexpr const char* MainVolume = "MasterMainVolume";

void MixerControl::Start() {
    sliderMain->SetValue(Preferences::GetFloat(MainVolume, 0.75f));
}

void MixerControl::SetMainVolume(float sliderMainValue) {
    // A linear 1 gives 0 dB, 0.1 gives -20 dB.
    AudioMixer::Set(MainVolume, 20 * std::log10(sliderMainValue));
    Preferences::SetFloat(MainVolume, sliderMainValue);
}

void MixerControl::SetMasterMusicVolume(float sliderMusic) {
    AudioMixer::Set("MasterMusicVolume", 20 * std::log10(sliderMusic));
}
