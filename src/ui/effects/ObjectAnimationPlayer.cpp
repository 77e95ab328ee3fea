/*
 * At each enabling, scales the object and its animated child against each other and then starts
 * the clip.
 */
#include "ui/effects/ObjectAnimationPlayer.h"

#include "platform/text/Random.h"

REGISTER_CLASS(ObjectAnimationPlayer)

void ObjectAnimationPlayer::OnEnable() {
    SceneObject* animated = ObjectPlaceholder ? ObjectPlaceholder->Child(0) : nullptr;
    if (!animated || !_animation) return;

    object->SetLocalScale(object->LocalScale() * _intensity);
    // An intensity of 2 doubles the object and halves the child; 0 has no inverse, so a tiny scale
    // stands in.
    animated->SetLocalScale(animated->LocalScale() * (_intensity != 0 ? 1 / _intensity : 1e-6f));

    Animation::State* state = _animation->GetState();
    if (!state) return;
    state->speed = 1;
    // A random value of 0.25 starts a clip of 4 seconds at second 1.
    if (randomStartpoint) state->time = Random::Shared().Value() * state->Length();
    _animation->realTime = true;
    _animation->Play();
}
