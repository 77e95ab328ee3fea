#pragma once

#include "audio/AudioController.h"

// Fades a sound in when its object appears, and out with it.
class AudioTrigger : public Component {
public:
    CLASS(AudioTrigger, Component)
    FIELDS(audioController, thisType, thisAction)
    OPTIONAL(audioController)

    Ref<AudioController> audioController;  // the game's own unless content names another
    AudioType thisType = AudioType::None;
    // With any other action the sound plays once, to its end.
    AudioController::AudioAction thisAction = AudioController::AudioAction::OnAwake;

protected:
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Play();

    bool isSilenced = false;  // together with its object
};
