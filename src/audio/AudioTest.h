#pragma once

#include "platform/audio/AudioSource.h"

// Plays a sound of content/sounds/SFX when a developer presses A.
class AudioTest : public Component {
public:
    CLASS(AudioTest, Component)
    FIELDS(audioName, source)

    std::string audioName;
    Ref<AudioSource> source;  // a template

protected:
    void Update() override;

private:
    Ref<AudioSource> sfxSource;
};
