#include "characters/TrophyManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(TrophyManager)

TrophyManager& G::Trophy() {
    return TrophyManager::Instance();
}
