/*
 * Lets a drone uncover hidden things once its recharge time has passed. Reveal gathers what is
 * still hidden and starts what belongs to the drone's colour: Magenta shows all of it for a while,
 * Yellow flies to one thing and uncovers what lies around the impact, Cyan uncovers a single thing
 * and does not hide it again. The first two are routines that wait between their steps, so they
 * look at each thing anew after a wait, because it may have been found or lit by then.
 */
#include "core/util/Helper.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/Drone.h"
#include "platform/base/Time.h"
#include "platform/draw/Particles.h"
#include "platform/object/SpawnPool.h"

// How drones reveal things in stealth mode, each colour in its own way. 0 is fully visible, 1 is gone.

static constexpr float FullStealth = 0.95f;

// A null reference counts as not hidden, so the routines can pass what they kept across a wait. A
// thing that already hints is left out too, so a second reveal does not pick it again.
static bool IsHidden(const Ref<HiddenObject>& thing) {
    return thing && !thing->isHinting && !thing->isSelected && !thing->isFounded;
}

static void Light(HiddenObject& thing) {
    G::GameHiddenObject()->ChangeHighlightColor(thing.highlightObject(), {0.75f, 0.75f, 0.75f, 1});
    thing.isHinting = true;
}

// Not what the player has found meanwhile.
static void HideAgain(const Ref<HiddenObject>& thing) {
    if (!thing || thing->isSelected || thing->isFounded) return;
    thing->TweenStealth(0.5f, FullStealth);
    thing->StopHint();
}

void Drone::Reveal() {
    if (Time::Now() <= _rechargeEnd) return;
    // The recharge begins before the search, so a use that finds nothing hidden takes the full
    // rechargeTime as well.
    _rechargeEnd = Time::Now() + rechargeTime;

    std::vector<Ref<HiddenObject>> hidden = G::GameHiddenObject()->GetAllHiddenObjects();
    std::erase_if(hidden, [](const Ref<HiddenObject>& thing) { return !IsHidden(thing); });
    if (hidden.empty()) return;
    // Drawn before the list is moved away below. The return above makes sure that there is at
    // least one thing to draw.
    Ref<HiddenObject> target = hidden[size_t(Random::Shared().Range(0, int(hidden.size())))];

    if (colorType == ObjectColorType::Magenta) StartRoutine(ShowAll(std::move(hidden)));
    if (colorType == ObjectColorType::Yellow) StartRoutine(FireMissile(target, std::move(hidden)));
    if (colorType != ObjectColorType::Cyan) return;
    target->TweenStealth(0.5f, 0.1f);
    Light(*target);
    Burst(target->object->Parent(), target->object->LocalPosition(), 0.25f);
}

void Drone::FollowRecharge() {
    // With a rechargeTime of 5 and 2 seconds left the bar stands at 1 - 2/5 = 0.6. The clamp keeps
    // it at 1 once the end has passed.
    UnloadBar->fillAmount = 1 - std::clamp(float(_rechargeEnd - Time::Now()) / rechargeTime, 0.0f, 1.0f);
}

Routine Drone::ShowAll(std::vector<Ref<HiddenObject>> targets) {
    co_await Wait(0.25_s);
    // Drops what was found or lit during the wait. What remains is exactly what this routine
    // lights, and so what it may hide again at the end.
    std::erase_if(targets, [](const Ref<HiddenObject>& thing) { return !IsHidden(thing); });
    for (const Ref<HiddenObject>& thing : targets) {
        thing->TweenStealth(0.25f, 0, HiddenObject::Change::OnlyLess);
        Light(*thing);
        Burst(thing->object->Parent(), thing->object->LocalPosition(), 0.25f);
    }
    co_await Wait(2_s);
    for (const Ref<HiddenObject>& thing : targets) HideAgain(thing);
}

// The bird flies there and back, and shows what lies near its target, in a wave that spreads outward. What is
// near stays to be seen.
Routine Drone::FireMissile(Ref<HiddenObject> target, std::vector<Ref<HiddenObject>> targets) {
    constexpr float radius = 500, fuzzyness = 100;  // in the picture's units
    Ref<SceneObject> picture = G::GameHiddenObject()->Content();
    Random& random = Random::Shared();
    // Reckoned in the picture's own units, so the scatter of up to 100 each way and the radius
    // keep their proportion to the picture at any zoom.
    Vector3 impact = picture->ToLocal(target->object->Position()) +
                     Vector3{random.Range(-fuzzyness, fuzzyness), random.Range(-fuzzyness, fuzzyness), 0};
    FlyTo(picture->ToWorld(impact), 1_s);
    co_await Wait(1_s);
    FlyHome(1_s);
    if (!picture) co_return;
    Burst(picture, impact, 1);

    for (const Ref<HiddenObject>& thing : targets) {
        if (!IsHidden(thing)) continue;
        Vector2 away(picture->ToLocal(thing->object->Position()) - impact);
        // A thing 250 units away gets strength 0.5 and its hint after 0.75 seconds. From 375 units
        // on the strength is 0.75 or more and there is no hint; from 500 on it stays at 1.
        float strength = std::min(away.Length() / radius, 1.0f);
        thing->TweenStealth(0.5f, strength, HiddenObject::Change::OnlyLess, 1.5f * strength);
        if (strength < 0.75f) StartRoutine(ShowHintDelayed(Seconds(1.5f * strength), thing));
    }
    // Longer than the largest delay of 1.5 seconds plus the fade of 0.5, so the wave is over
    // before the strengths are read.
    co_await Wait(3_s);
    for (const Ref<HiddenObject>& thing : targets)
        if (thing && thing->GetCurrentStealthStrength() > 0.75f) HideAgain(thing);
}

Routine Drone::ShowHintDelayed(Seconds delay, Ref<HiddenObject> thing) {
    co_await Wait(delay);
    if (IsHidden(thing)) Light(*thing);
}

void Drone::Burst(SceneObject* parent, Vector3 localPosition, float scale) {
    SceneObject* burst = Spawn(RocketExplosion, {parent, localPosition, {}, {scale, scale, 1}});
    if (!burst) return;
    for (Particles* cloud : burst->GetComponentsInChildren<Particles>()) {
        cloud->color = Helper::GetColorByType(colorType);
        cloud->Clear();  // the first ones came out in another colour
        cloud->Play();
    }
}
