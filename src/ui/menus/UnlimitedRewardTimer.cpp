/*
 * Moves the timer below a container, keeping its local placement there.
 */
#include "ui/menus/UnlimitedRewardTimer.h"

REGISTER_CLASS(UnlimitedRewardTimer)

void UnlimitedRewardTimer::Show(SceneObject* container) {
    if (container) object->SetParent(container, Placement::KeepLocal);
}
