#include "characters/CharacterManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(CharacterManager)

CharacterManager& G::Character() {
    return CharacterManager::Instance();
}
