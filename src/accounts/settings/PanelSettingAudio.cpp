#include "accounts/settings/PanelSettingAudio.h"

#include <cmath>

#include "accounts/TrackingManager.h"
#include "audio/SoundManager.h"
#include "ui/widgets/SliderPointerHandler.h"

REGISTER_CLASS(PanelSettingAudio)

static void NameLevel(Text* text, float value) {
    constexpr const char* levels[] = {"OFF", "LOW", "NORMAL", "HIGH", "ULTRA"};
    text->SetText(levels[std::clamp(int(value), 0, int(std::size(levels)) - 1)]);
}

// Only shows the volumes: they may lie between two steps, and stay there until the player chooses one.
static float ShowVolume(Slider* slider, Text* text, float volume) {
    slider->SetValueSilently(std::floor(volume * slider->maximum));
    NameLevel(text, slider->Value());
    return slider->Value();
}

void PanelSettingAudio::OnEnable() {
    reportedMusic = ShowVolume(bgmSlider, musicName, G::Sound()->BGMVolume());
    reportedEffects = ShowVolume(sfxSlider, sfxName, G::Sound()->SFXVolume());
}

void PanelSettingAudio::Start() {
    bgmSlider->OnValueChanged += {this, &PanelSettingAudio::OnMusicChanged};
    sfxSlider->OnValueChanged += {this, &PanelSettingAudio::OnEffectsChanged};
    auto touchOf = [](Slider* slider) { return slider->GetComponent<SliderPointerHandler>(); };
    touchOf(bgmSlider)->OnTouched += {this, &PanelSettingAudio::OnMusicTouched};
    touchOf(sfxSlider)->OnTouched += {this, &PanelSettingAudio::OnEffectsTouched};
}

void PanelSettingAudio::OnMusicChanged(float value) {
    NameLevel(musicName, value);
    G::Sound()->SetBGMVolume(value / bgmSlider->maximum);
}

void PanelSettingAudio::OnEffectsChanged(float value) {
    NameLevel(sfxName, value);
    G::Sound()->SetSFXVolume(value / sfxSlider->maximum);
}

// One report for a touch, and none when it ends where it began.
static void Report(const char* event, Slider* slider, bool isTouched, float& reported) {
    if (isTouched || slider->Value() == reported) return;
    reported = slider->Value();
    G::Tracking()->DoTrack(event, {{"Value", reported}});
}

void PanelSettingAudio::OnMusicTouched(bool isTouched) {
    Report("MusicVolumeChanged", bgmSlider, isTouched, reportedMusic);
}

void PanelSettingAudio::OnEffectsTouched(bool isTouched) {
    Report("SoundVolumeChanged", sfxSlider, isTouched, reportedEffects);
}
