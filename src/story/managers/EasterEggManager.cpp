/*
 * Registers the engine for easter eggs and gives access to its instance.
 */
#include "story/managers/EasterEggManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(EasterEggManager)

EasterEggManager& G::EasterEgg() {
    return EasterEggManager::Instance();
}
