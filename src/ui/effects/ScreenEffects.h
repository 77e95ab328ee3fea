#pragma once

#include "platform/draw/PostProcess.h"

// Post-processing of the whole screen while their objects are there. They animate the profile of a volume.

class KaleidoscopeVFX : public Component {
public:
    CLASS(KaleidoscopeVFX, Component)
    FIELDS(kaleiProfile)
    Ref<PostProcessVolume> kaleiProfile;

protected:
    void Start() override;
};

class ZapVFX : public Component {
public:
    CLASS(ZapVFX, Component)
    FIELDS(zapProfile)
    Ref<PostProcessVolume> zapProfile;

protected:
    void Start() override;
};

// Only marks what is distorted.
class DistortEffect : public Component {
public:
    CLASS(DistortEffect, Component)
};
