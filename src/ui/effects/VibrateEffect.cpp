/*
 * Vibrates the device only if the UI manager exists and allows it.
 */
#include "ui/effects/VibrateEffect.h"

#include "platform/app/Device.h"
#include "ui/framework/UIManager.h"

void VibrateEffect::Activate() {
    if (G::UI() && G::UI()->isVibrateActive()) Device::Vibrate();
}
