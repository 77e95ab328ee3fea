#include "story/features/EasterEggManager.h"

REGISTER_CLASS(EasterEggManager)

EasterEggManager& G::EasterEgg() {
    return EasterEggManager::Instance();
}
