/*
 * Translates between slider positions and the fractions that the sound manager works with:
 * OnEnable multiplies by the slider's maximum, the two change handlers divide by it. With a
 * maximum of 5, position 3 sets the volume 0.6, and a volume of 0.6 is shown at 3. Vibration goes
 * through a pair of toggles instead.
 */
#include "accounts/settings/PanelSettingOption.h"

#include "accounts/TrackingManager.h"
#include "accounts/settings/OnOffToggles.h"
#include "audio/SoundManager.h"
#include "core/engine/CDebug.h"
#include "menus/UIManager.h"

REGISTER_CLASS(PanelSettingOption)

// Only shows them: muted music keeps its volume.
void PanelSettingOption::OnEnable() {
    // Silently, or opening the page would run the change handlers and report a change that the
    // player never made.
    bgmSlider->SetValueSilently(G::Sound()->BGMVolume() * bgmSlider->maximum);
    sfxSlider->SetValueSilently(G::Sound()->SFXVolume() * sfxSlider->maximum);
    ShowOnOff(toggleVibrate_On, toggleVibrate_Off, G::UI()->isVibrateActive());
}

void PanelSettingOption::Start() {
    bgmSlider->OnValueChanged += {this, &PanelSettingOption::OnMusicChanged};
    sfxSlider->OnValueChanged += {this, &PanelSettingOption::OnEffectsChanged};
    BindOnOff(toggleVibrate_On, toggleVibrate_Off, [](bool isOn) { G::UI()->isVibrateActive(isOn); });
}

void PanelSettingOption::OnMusicChanged(float value) {
    G::Sound()->SetBGMVolume(value / bgmSlider->maximum);
    CDebug::Log("bgm: ", value);
    // The statistics get the slider's position, not the fraction.
    G::Tracking()->DoTrack("MusicVolumeChanged", {{"Value", value}});
}

void PanelSettingOption::OnEffectsChanged(float value) {
    G::Sound()->SetSFXVolume(value / sfxSlider->maximum);
    CDebug::Log("sfx: ", value);
    G::Tracking()->DoTrack("SoundVolumeChanged", {{"Value", value}});
}

void PanelSettingOption::OnClickBGM() {
    G::Sound()->IsBGMMuted = !G::Sound()->IsBGMMuted;
}
