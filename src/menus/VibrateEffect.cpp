#include "menus/VibrateEffect.h"

#include "platform/app/Device.h"
#include "menus/UIManager.h"

void VibrateEffect::Activate() {
    if (G::UI() && G::UI()->isVibrateActive()) Device::Vibrate();
}
