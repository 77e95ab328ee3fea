#include "audio/AudioTrigger.h"

REGISTER_CLASS(AudioTrigger)

void AudioTrigger::Start() {
    if (!audioController) audioController = G::AudioController();
    if (audioController) audioController->OnAwake(thisType, true);
}

void AudioTrigger::OnDisable() {
    bool endsWithObject = thisAction == AudioController::AudioAction::OnAwake;
    if (audioController && endsWithObject) audioController->StopAudio(thisType, true);
}
