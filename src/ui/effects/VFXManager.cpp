#include "ui/effects/VFXManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(VFXManager)

VFXManager* G::VFXManager() {
    return ::VFXManager::Instance();
}
