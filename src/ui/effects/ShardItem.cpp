#include "ui/effects/ShardItem.h"

#include <cmath>

#include "platform/base/Angle.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"

REGISTER_CLASS(ShardItem)
REGISTER_CLASS(ShardLightRotate)

// Far from the scene and from each other: a camera shall see nothing but its own shard.
void ShardItem::Awake() {
    static PerGame<int> count;
    object->SetPosition({float(++*count % 1000) * 10, 20000, 0});
}

void ShardItem::Init(ShardState state) {
    glowIntensity->SetEnabled(false);
    for (const Ref<SceneObject>& decoration : {splash, rotating, rain, sparkle}) decoration->SetActive(false);
    SetShard(state);
    SetRenderTexture();
}

void ShardItem::SetShard(ShardState state) {
    if (state == ShardState::Played) {
        rotating->SetActive(true);
        rain->SetActive(true);
        sparkle->SetActive(true);
        // Once it glows it has a copy of its own, whose glow goes on.
        renderer->material = glowIntensity->m_mat ? glowIntensity->m_mat : glowMat;
        glowIntensity->SetEnabled(true);
    } else if (state == ShardState::Gain) {
        splash->SetActive(true);
        sparkle->SetActive(true);
    }
}

void ShardItem::SetRenderTexture() {
    camera->target = rt = std::make_shared<RenderTexture>(256, 256, true);
}

void ShardLightRotate::Update() {
    Vector3 center = shard->LocalPosition();
    float radians = angle / DegreesPerRadian;
    lightShard->SetLocalPosition({center.x + distance * std::cos(radians), lightShard->LocalPosition().y,
                                  center.y + distance * std::sin(radians)});
    angle += float(60 * Time::Delta());
    shard->SetLocalRotation({0, 0, angle});
}
