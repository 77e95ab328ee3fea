#include "hidden_object/level/things/PositionRandomizer.h"

#include "platform/text/Random.h"

REGISTER_CLASS(PositionRandomizer)

Routine PositionRandomizer::Jump() {
    Random& random = Random::Shared();
    Vector3 startPosition = object->Position();
    auto away = [&](bool isOn) { return isOn ? random.Range(-1.0f, 1.0f) * radius : 0; };
    while (true) {
        Vector3 offset{away(randomizeX), away(randomizeY), away(randomizeZ)};
        object->SetPosition(startPosition + offset * radius);
        co_await Wait(Seconds(updateDurationSeconds + random.Range(-1.0f, 1.0f) * updateRandomizerSeconds));
    }
}
