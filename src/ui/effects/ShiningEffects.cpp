/*
 * Three components that set their first state in Start and leave the rest to endless tweens.
 */
#include "ui/effects/ShiningEffects.h"

#include "platform/draw/WorldGraphic.h"
#include "platform/text/Random.h"
#include "platform/tween/Tween.h"

REGISTER_CLASS(GlowIntensity)
REGISTER_CLASS(MetallicMask)
REGISTER_CLASS(FloodlightAnim)

void GlowIntensity::Start() {
    auto picture = GetComponent<WorldGraphic>();
    if (!picture || !picture->OwnMaterial()) return;
    // Read after OwnMaterial, so that the glow changes this picture alone. Until then it is null,
    // and ShardItem uses its glowMat instead.
    m_mat = picture->material;
    intensity = 1;
    auto get = [this] { return intensity; };
    // Keeps the field equal to the uniform, since the getter reads the field.
    auto set = [this](double now) { m_mat->SetFloat("_Glow", intensity = float(now)); };
    // From 1 to 2.5 and back takes 3 seconds.
    TweenTo(this, get, set, 2.5, 1.5_s).SetEase(Ease::InOutSine).SetLoops(Endless, LoopType::PingPong);
}

void MetallicMask::Start() {
    // Only x moves; y and z stay as they were placed.
    Vector3 position = object->LocalPosition();
    object->SetLocalPosition({startXpos, position.y, position.z});
    MoveLocalXTo(object, endXpos, Seconds(timeDuration)).SetLoops(Endless);
}

void FloodlightAnim::Start() {
    Random& random = Random::Shared();
    object->SetLocalScale({minSize, minSize, minSize});
    object->SetLocalRotation({0, 0, minAngle});
    // Height and angle draw their times separately, so the two movements drift against each other.
    ScaleYTo(object, maxSize, Seconds(random.Range(2.0f, 4.0f))).SetLoops(Endless, LoopType::PingPong);
    RotateTo(object, maxAngle, Seconds(random.Range(2.0f, 4.0f))).SetLoops(Endless, LoopType::PingPong);
}
