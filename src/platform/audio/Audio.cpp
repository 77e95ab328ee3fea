/*
 * Owns the OpenAL device and context and the list of enabled sources. AudioSource enters itself
 * when enabled and leaves when disabled; Update lets each listed source bring its sound up to date
 * and then clears voices that were left to play out. OpenForTest puts a loopback device in place
 * of the card, and Render fetches the mix from it.
 */
#include "platform/audio/Audio.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <unistd.h>

#include <cstdlib>

#include "platform/audio/AudioSource.h"
#include "platform/audio/AudioVoice.h"
#include "platform/base/Log.h"
#include "platform/base/PerGame.h"

namespace {

constexpr int Rate = 44100;

struct Card {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    bool isSuspended = false;

    void Use(ALCdevice* opened, const int* attributes) {
        Close();
        device = opened;
        if (device) context = alcCreateContext(device, attributes);
        // A null device leaves the context null too, so both failures end in this one warning.
        if (!context || !alcMakeContextCurrent(context)) Log::Warning("No sound: the game plays silently");
    }
    // The order matters: a context must not be current when it is destroyed, and a device closes
    // only once its contexts are gone. The nulls keep a second call from freeing anything twice.
    void Close() {
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(context);
        if (device) alcCloseDevice(device);
        context = nullptr;
        device = nullptr;
    }
    ~Card() { Close(); }
};
PerGame<Card> card;
PerGame<std::vector<AudioSource*>> sources;

}  // namespace

void Audio::Open() {
    // Without a card only a sound server can play, and the search for cards fills the terminal with
    // complaints.
    if (access("/dev/snd", F_OK) != 0) setenv("ALSOFT_DRIVERS", "pipewire,pulse", 0);
    card->Use(alcOpenDevice(nullptr), nullptr);
}

void Audio::SetSuspended(bool suspended) {
    if (!card->device || suspended == card->isSuspended) return;
    card->isSuspended = suspended;
    const char* name = suspended ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
    // Pausing a device is an extension of OpenAL Soft; where it is missing the pointer is null and
    // the device runs on.
    if (auto act = LPALCDEVICEPAUSESOFT(alcGetProcAddress(card->device, name))) act(card->device);
}

void Audio::OpenForTest() {
    auto open = LPALCLOOPBACKOPENDEVICESOFT(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    const int attributes[] = {ALC_FORMAT_CHANNELS_SOFT,
                              ALC_STEREO_SOFT,
                              ALC_FORMAT_TYPE_SOFT,
                              ALC_FLOAT_SOFT,
                              ALC_FREQUENCY,
                              Rate,
                              0};
    card->Use(open(nullptr), attributes);
}

std::vector<float> Audio::Render(int frames) {
    auto render = LPALCRENDERSAMPLESSOFT(alcGetProcAddress(card->device, "alcRenderSamplesSOFT"));
    // Two floats a frame for stereo: 441 frames, a hundredth of a second, fill 882.
    std::vector<float> samples(size_t(frames) * 2);
    render(card->device, samples.data(), frames);
    return samples;
}

void Audio::Add(AudioSource* source) {
    sources->push_back(source);
}

void Audio::Remove(AudioSource* source) {
    std::erase(*sources, source);
}

void Audio::Update() {
    // The list must not change during this walk, so UpdateSound must not enable or disable a
    // source.
    for (AudioSource* source : *sources) source->UpdateSound();
    AudioVoice::UpdateFinishing();
}
