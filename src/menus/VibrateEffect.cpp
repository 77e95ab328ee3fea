/*
 * Vibrates the device if the UI manager exists and allows it.
 */
#include "menus/VibrateEffect.h"

#include "menus/UIManager.h"
#include "platform/app/Device.h"

void VibrateEffect::Activate() {
    if (G::UI() && G::UI()->isVibrateActive()) Device::Vibrate();
}
