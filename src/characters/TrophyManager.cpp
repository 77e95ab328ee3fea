#include "characters/TrophyManager.h"

REGISTER_CLASS(TrophyManager)

TrophyManager& G::Trophy() {
    return TrophyManager::Instance();
}
