#pragma once

#include "platform/draw/Camera.h"
#include "platform/draw/WorldGraphic.h"
#include "ui/effects/ShiningEffects.h"

// A shard that turns in front of a camera of its own. Screens show what that films: `rt`. Instantiate it
// without a parent; it finds a place by itself.
class ShardItem : public Component {
public:
    CLASS(ShardItem, Component)
    FIELDS(splash, rotating, rain, sparkle, glowIntensity, camera, glowMat, renderer)

    MEMBER_ENUM(ShardState, Gain, Normal, Played)
    void Init(ShardState state);
    void SetShard(ShardState state);
    void SetRenderTexture();
    const std::shared_ptr<RenderTexture>& GetTexture() const { return rt; }

    Ref<SceneObject> splash, rotating, rain, sparkle;  // what surrounds it, by its state
    Ref<GlowIntensity> glowIntensity;
    Ref<Camera> camera;
    std::shared_ptr<RenderTexture> rt;  // another one after each Init
    std::shared_ptr<Material> glowMat;  // of a played one
    Ref<WorldGraphic> renderer;         // the shard itself

protected:
    void Awake() override;
};

// Turns a shard and leads a light round it, one degree a frame.
class ShardLightRotate : public Component {
public:
    CLASS(ShardLightRotate, Component)
    FIELDS(lightShard, shard, distance)

    Ref<SceneObject> lightShard, shard;
    float distance = 10;
    float angle = 0;  // degrees

protected:
    void Update() override;
};
