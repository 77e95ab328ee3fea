#include "hidden_object/level/things/PositionRandomizer.h"

#include "platform/text/Random.h"

REGISTER_CLASS(PositionRandomizer)

Routine PositionRandomizer::Jump() {
    Random& random = Random::Shared();
    Vector3 startPosition = object->LocalPosition();
    auto away = [&](bool isOn) { return isOn ? random.Range(-1.0f, 1.0f) * radius : 0; };
    while (true) {
        Vector3 offset{away(randomizeX), away(randomizeY), away(randomizeZ)};
        // The player may have moved and zoomed the picture that it belongs to.
        SceneObject* parent = object->Parent();
        Vector3 place = parent ? parent->ToWorld(startPosition) : startPosition;
        object->SetPosition(place + offset * radius);
        co_await Wait(Seconds(updateDurationSeconds + random.Range(-1.0f, 1.0f) * updateRandomizerSeconds));
    }
}
