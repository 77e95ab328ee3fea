#pragma once

#include "platform/draw/Particles.h"
#include "platform/tween/Animator.h"

ENUM(TrailState, PreviousChapter, NextChapter)

// A trail of particles on the way to another chapter. The clips of its animator say when it begins and ends.
class UITrailParticle : public Component {
public:
    CLASS(UITrailParticle, Component)
    FIELDS(state, trail, animator)
    METHODS(OnAnimationCycleStarted, OnAnimationCycleCompleted)

    void OnAnimationCycleStarted();
    void OnAnimationCycleCompleted();

    TrailState state = TrailState::PreviousChapter;  // the way it takes: a trigger of the animator
    Ref<Particles> trail;
    Ref<Animator> animator;

protected:
    void Awake() override;
};
