/*
 * Shakes a box and reports when it has come to rest.
 */
#include "ui/effects/DialogBoxShake.h"

REGISTER_CLASS(DialogBoxShake)

static int SwingsPerSecond(ShakeType type) {
    // Types 0, 1 and 2 give 12, 24 and 36.
    return 12 * (int(type) + 1);
}

void DialogBoxShake::Activate(Action onFinish) {
    shake.Complete();  // puts the box back where it belongs
    // Read after the old shake is completed, or a displaced position would be restored at the end.
    Vector3 position = object->Position();
    shake = PunchPosition(object, {punch, punch}, Seconds(duration), SwingsPerSecond(type));
    shake.OnComplete({this, [this, position, onFinish] { Finish(position, onFinish); }});
}

void DialogBoxShake::Finish(Vector3 position, const Action& onFinish) {
    isReady = false;
    object->SetPosition({position.x, position.y, 0});
    onFinish();
}
