/*
 * Starts with the trail empty and stopped, then lets the animator's clips switch it on and off.
 */
#include "ui/effects/UITrailParticle.h"

REGISTER_CLASS(UITrailParticle)

void UITrailParticle::Awake() {
    if (animator) animator->SetTrigger(EnumName(state));
    OnAnimationCycleCompleted();
}

void UITrailParticle::OnAnimationCycleStarted() {
    if (!trail) return;
    trail->Clear();
    trail->Play();
}

void UITrailParticle::OnAnimationCycleCompleted() {
    if (!trail) return;
    // Removes particles that are still in flight, which would otherwise outlive the stop.
    trail->Clear();
    trail->Stop();
}
