/*
 * Links two stepped sliders to the music and effects volumes, names their levels and tracks
 * changes. OnEnable shows the present volumes and notes the slider positions; handlers bound in
 * Start apply each movement immediately but report only when a touch ends.
 */
#include "accounts/settings/PanelSettingAudio.h"

#include <cmath>

#include "accounts/TrackingManager.h"
#include "audio/SoundManager.h"
#include "core/engine/CDebug.h"
#include "ui/widgets/SliderPointerHandler.h"

REGISTER_CLASS(PanelSettingAudio)

static void NameLevel(Text* text, float value) {
    constexpr const char* levels[] = {"OFF", "LOW", "NORMAL", "HIGH", "ULTRA"};
    // The fraction is cut off and the result kept within the five names, so a slider with more
    // steps stays at "ULTRA".
    text->SetText(levels[std::clamp(int(value), 0, int(std::size(levels)) - 1)]);
}

// Only shows the volumes: they may lie between two steps, and stay there until the player chooses one.
static float ShowVolume(Slider* slider, Text* text, float volume) {
    // With a maximum of 4, a volume of 0.6 gives 2.4, shown as 2, "NORMAL". Set silently, so the
    // rounded value is not written back as the volume.
    slider->SetValueSilently(std::floor(volume * slider->maximum));
    NameLevel(text, slider->Value());
    return slider->Value();
}

void PanelSettingAudio::OnEnable() {
    reportedMusic = ShowVolume(bgmSlider, musicName, G::Sound()->BGMVolume());
    reportedEffects = ShowVolume(sfxSlider, sfxName, G::Sound()->SFXVolume());
}

void PanelSettingAudio::Start() {
    // reportedMusic goes in by reference, so the handler compares with what OnEnable or the last
    // report stored.
    Bind(bgmSlider, musicName, "bgm: ", &SoundManager::SetBGMVolume, "MusicVolumeChanged", reportedMusic);
    Bind(sfxSlider, sfxName, "sfx: ", &SoundManager::SetSFXVolume, "SoundVolumeChanged", reportedEffects);
}

void PanelSettingAudio::Bind(Slider* slider, Text* text, const char* name,
                             void (SoundManager::*setVolume)(float), const char* event, float& reported) {
    // Dividing by the maximum gives the volume as a fraction: 3 of 4 becomes 0.75.
    auto change = [=](float value) {
        CDebug::Log(name, value);
        NameLevel(text, value);
        (G::Sound()->*setVolume)(value / slider->maximum);
    };
    // One report for a touch, and none when it ends where it began.
    auto report = [=, &reported](bool isTouched) {
        // True marks the start of a touch; only its end can report.
        if (isTouched || slider->Value() == reported) return;
        reported = slider->Value();
        G::Tracking()->DoTrack(event, {{"Value", reported}});
    };
    slider->OnValueChanged += {this, change};
    slider->GetComponent<SliderPointerHandler>()->OnTouched += {this, report};
}

void PanelSettingAudio::OnClickBGM() {
    // Flips the mute flag alone; slider and volume stay as they are.
    G::Sound()->IsBGMMuted = !G::Sound()->IsBGMMuted;
}
