/*
 * Subscribes to a button at the start and answers each click by playing a particle system and
 * emitting one particle.
 */
#include "ui/effects/ButtonClickListener.h"

REGISTER_CLASS(ButtonClickListener)

void ButtonClickListener::Start() {
    if (uiButton) uiButton->OnClick += {this, &ButtonClickListener::OnClick};
}

void ButtonClickListener::OnClick() {
    Log::Info("<color=blue>Spawn 1 particle on click</color>");
    if (!clickedParticle) return;
    clickedParticle->Play();
    clickedParticle->Emit(1);
}
