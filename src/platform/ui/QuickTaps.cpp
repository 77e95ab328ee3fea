#include "platform/ui/QuickTaps.h"

#include "platform/base/PerGame.h"
#include "platform/base/Screen.h"
#include "platform/base/Time.h"
#include "platform/draw/Camera.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/FindHandler.h"

namespace {

// In seconds
constexpr double quick = 0.3;     // between two taps that belong together
constexpr double reaction = 0.4;  // nobody sees, understands and answers faster
constexpr double hammering = 1;   // however fast the taps come: by then everybody has seen what is new
constexpr float slip = 5;         // of a finger that taps twice, in millimetres

// The latest tap that was meant.
struct MeantTap {
    Ref<SceneObject> object, parent;
    Rect area;  // where that lay
    Vector2 position;
    double time = -hammering;
    double latest = -hammering;  // of this and those after it that meant nothing
};
PerGame<MeantTap> meantTap;

// Who is pressed there, not the picture or text that the finger meets.
SceneObject* PressedBy(SceneObject* target) {
    SceneObject* pressed = FindHandler<PointerDownHandler>(target);
    return pressed ? pressed : FindHandler<PointerClickHandler>(target);
}

Rect AreaOf(const SceneObject& object) {
    const Camera* camera = Canvas::EventCameraOf(&object);
    Matrix transform = camera ? camera->WorldToTarget() * object.LocalToWorld() : object.LocalToWorld();
    return transform.Bounds(object.LocalRect());
}

bool IsMeantForTheFormer(Vector2 position, const SceneObject* object) {
    const MeantTap& former = *meantTap;
    double now = Time::RealNow();
    bool isWithin = former.area.Contains(position);
    bool isNew = isWithin && object && object->ActiveSince() >= former.time;
    double sinceTap = now - former.latest, sinceChange = now - (isNew ? object->ActiveSince() : former.time);
    if (sinceTap >= quick && sinceChange >= reaction) return false;
    if (sinceTap >= hammering || sinceChange >= hammering) return false;
    if (isNew) return true;
    if (object && object == former.object && object->Parent() == former.parent) return false;

    // Both have been there all the time: side by side, unless the first one has gone from above the other.
    bool isNear = (position - former.position).Length() <= slip * Screen::PixelsPerMillimetre();
    if (!isNear) return false;
    const SceneObject* there = PressedBy(EventSystem::HitTest(former.position));
    bool hasGone = there != former.object || (there && there->Parent() != former.parent);
    return hasGone && (isWithin || there == object);
}

}  // namespace

bool QuickTaps::IsMeant(Vector2 position, SceneObject* target) {
    SceneObject* object = PressedBy(target);
    double now = Time::RealNow();
    if (IsMeantForTheFormer(position, object)) {
        meantTap->latest = now;
        return false;
    }
    if (!object) return true;                   // it reaches nobody
    Rect finger{position.x, position.y, 1, 1};  // small buttons also feel taps beside them
    *meantTap = {object, object->Parent(), finger.Union(AreaOf(*object)), position, now, now};
    return true;
}

void QuickTaps::Lifted() {
    meantTap->latest = Time::RealNow();
}
