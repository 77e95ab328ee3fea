#pragma once

#include "platform/assets/Asset.h"
#include "platform/object/Component.h"

class RenderTexture;

// The post-processing of a finished frame, read from content/data.
class PostProcessProfile : public DataAsset {
public:
    CLASS(PostProcessProfile, DataAsset)
    FIELDS(distortion, scale, temperature, aberration)

    float distortion = 0;   // -100..100: bent inwards or outwards; what is pulled in from outside is mirrored
    float scale = 1;        // above 1 it comes nearer
    float temperature = 0;  // -100..100: bluish or reddish
    float aberration = 0;   // 0..1: colours part towards the edges
};

// Shows the whole screen in the way of its profile while it is active. Several add up.
class PostProcessVolume : public Component {
public:
    CLASS(PostProcessVolume, Component)
    FIELDS(profile)

    std::shared_ptr<PostProcessProfile> profile;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// The step between drawing a frame and showing it. Without an active volume there is none.
class PostProcess {
public:
    static RenderTexture* Target(Vector2 size);  // what to draw the frame into; null: the screen itself
    static void Show();                          // that texture on the screen
};
