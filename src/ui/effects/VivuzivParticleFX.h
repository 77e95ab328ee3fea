#pragma once

#include "platform/draw/Particles.h"

// A burst of Vivuziv, for what the player has bought. Whoever makes it also removes it.
class VivuzivParticleFX : public Component {
public:
    CLASS(VivuzivParticleFX, Component)
    FIELDS(m_System, speed, target)
    OPTIONAL(target)

    void EmitParticles(int number);
    Routine FlyToTarget();  // collects them at the target, once they have spread

    Ref<Particles> m_System;
    float speed = 10;  // units a second on the way to the target
    Ref<SceneObject> target;
};
