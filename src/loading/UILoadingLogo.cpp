#include "loading/UILoadingLogo.h"

REGISTER_CLASS(UILoadingLogo)

// Not UIAnimation::RotateForever, which would start with larger steps each time the spinner is shown again.
Routine UILoadingLogo::Turn() {
    while (imageLoadProcess) {
        Vector3 rotation = imageLoadProcess->object->LocalRotation();
        rotation.z += 30;
        imageLoadProcess->object->SetLocalRotation(rotation);
        co_await Wait(0.5_s);
    }
}
