#pragma once

#include "platform/draw/Material.h"
#include "platform/object/Component.h"

// Things that shine by themselves, from their first frame on.

// Swells and fades: the uniform "_Glow" of its picture's material.
class GlowIntensity : public Component {
public:
    CLASS(GlowIntensity, Component)
    FIELDS(increase)

    float intensity = 1;
    bool increase = true;             // for content that sets it; the glow swells and fades either way
    std::shared_ptr<Material> m_mat;  // its own copy

protected:
    void Start() override;
};

// Sweeps over something again and again, as light does over metal.
class MetallicMask : public Component {
public:
    CLASS(MetallicMask, Component)
    FIELDS(startXpos, endXpos, timeDuration)

    float startXpos = 0, endXpos = 0;  // in its parent
    float timeDuration = 1;            // seconds

protected:
    void Start() override;
};

// A beam that swings and reaches further and less far, each light in its own rhythm.
class FloodlightAnim : public Component {
public:
    CLASS(FloodlightAnim, Component)
    FIELDS(minSize, maxSize, minAngle, maxAngle)

    float minSize = 0.1f, maxSize = 0.2f;    // scale; only the height grows
    float minAngle = -145, maxAngle = -175;  // degrees

protected:
    void Start() override;
};
