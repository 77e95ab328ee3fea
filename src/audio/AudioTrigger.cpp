#include "audio/AudioTrigger.h"

#include "platform/base/PerGame.h"

REGISTER_CLASS(AudioTrigger)

// Who plays each type. A level's room may sound like the home that comes back while the room still leaves.
static std::map<AudioType, Ref<AudioTrigger>>& Players() {
    static PerGame<std::map<AudioType, Ref<AudioTrigger>>> players;
    return *players;
}

void AudioTrigger::Start() {
    Play();
}

void AudioTrigger::OnEnable() {
    if (isSilenced) Play();
}

void AudioTrigger::Play() {
    isSilenced = false;
    if (!audioController) audioController = G::AudioController();
    if (!audioController) return;
    Players()[thisType] = this;
    audioController->OnAwake(thisType, true);
}

void AudioTrigger::OnDisable() {
    if (!audioController || thisAction != AudioController::AudioAction::OnAwake) return;
    isSilenced = true;
    if (Players()[thisType] == this) audioController->StopAudio(thisType, true);
}
