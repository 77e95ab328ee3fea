#include "ui/effects/DialogBoxShake.h"

REGISTER_CLASS(DialogBoxShake)

static int SwingsPerSecond(ShakeType type) {
    return 12 * (int(type) + 1);
}

void DialogBoxShake::Activate(Action onFinish) {
    shake.Complete();  // puts the box back where it belongs
    Vector3 place = object->Position();
    shake = PunchPosition(object, {punch, punch}, Seconds(duration), SwingsPerSecond(type));
    shake.OnComplete({this, [this, place, onFinish] { Finish(place, onFinish); }});
}

void DialogBoxShake::Finish(Vector3 place, const Action& onFinish) {
    isReady = false;
    object->SetPosition({place.x, place.y, 0});
    onFinish();
}
