/*
 * Plays its source whenever any button is pressed, but listens only between OnEnable and
 * OnDisable.
 */
#include "ui/widgets/ButtonSound.h"

#include "platform/ui/Button.h"

REGISTER_CLASS(ButtonSound)

void ButtonSound::OnEnable() {
    Button::OnAnyPressed() += {this, &ButtonSound::Play};
}

void ButtonSound::OnDisable() {
    Button::OnAnyPressed() -= {this, &ButtonSound::Play};
}

void ButtonSound::Play() {
    source->Play();
}
