/*
 * Keeps three volume settings in decibels and turns them into factors for the sources. The map
 * gets no keys after its creation: Set refuses an unknown name. Gain multiplies the factor of the
 * group by that of the main volume, so either one at silence silences the sound.
 */
#include "platform/audio/AudioMixer.h"

#include <cmath>
#include <map>

#include "platform/base/PerGame.h"

namespace {

struct AudioMixerState {
    std::map<std::string, float, std::less<>> decibels = {
        {"MasterMusicVolume", 0.0f}, {"MasterAmbSfxVolume", 0.0f}, {"MasterMainVolume", 0.0f}};
};
PerGame<AudioMixerState> audioMixerState;

constexpr float Silence = -80;

float ToGain(float decibels) {
    // -20 gives 0.1 and 20 gives 10. At -80 the formula would still leave 0.0001, so silence is
    // cut to a true 0.
    return decibels <= Silence ? 0 : std::pow(10.0f, decibels / 20);
}

}  // namespace

bool AudioMixer::Set(std::string_view parameter, float decibels) {
    auto found = audioMixerState->decibels.find(parameter);
    if (found == audioMixerState->decibels.end()) return false;
    // Written so that the logarithm of 0, and of less, is silence too.
    found->second = decibels > Silence ? decibels : Silence;
    return true;
}

float AudioMixer::Get(std::string_view parameter) {
    auto found = audioMixerState->decibels.find(parameter);
    return found == audioMixerState->decibels.end() ? 0 : found->second;
}

float AudioMixer::Gain(AudioGroup group) {
    const char* parameter = group == AudioGroup::Music ? "MasterMusicVolume" : "MasterAmbSfxVolume";
    return ToGain(Get(parameter)) * ToGain(Get("MasterMainVolume"));
}
