#pragma once

#include "platform/audio/AudioSource.h"

// The sound that every button makes under the player's finger.
class ButtonSound : public Component {
public:
    CLASS(ButtonSound, Component)
    FIELDS(source)

    Ref<AudioSource> source;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Play();
};
