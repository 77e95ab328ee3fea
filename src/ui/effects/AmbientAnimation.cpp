#include "ui/effects/AmbientAnimation.h"

REGISTER_CLASS(AmbientAnimation)

void AmbientAnimation::Update() {
    // All that is made from the template `popup` has this layer.
    bool isDimmed = SceneObject::FindActive("layerOpacity") != nullptr;
    if (State* state = GetState()) state->speed = isDimmed ? 0 : 1;
}
