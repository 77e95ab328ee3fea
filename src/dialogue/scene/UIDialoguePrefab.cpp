/*
 * Plays a picture's burst: it grows to full size in 0.75 seconds, shrinks within the given time
 * and is switched off.
 */
#include "dialogue/scene/UIDialoguePrefab.h"

REGISTER_CLASS(UIDialoguePrefab)

Sequence UIDialoguePrefab::Burst(Image& picture, Seconds shrinking) {
    SceneObject* object = picture.object;
    // A burst still running on this object would switch the picture off in the middle of the new
    // one.
    Tween::KillAll(object);
    object->SetActive(true);
    return Sequence(object)
        .Append(ScaleTo(object, {1, 1, 1}, 0.75_s))
        .Append(ScaleTo(object, {0, 0, 1}, shrinking))
        .AppendCallback({object, [object] { object->SetActive(false); }});
}
