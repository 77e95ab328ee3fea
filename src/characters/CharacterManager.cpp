#include "characters/CharacterManager.h"

REGISTER_CLASS(CharacterManager)

CharacterManager& G::Character() {
    return CharacterManager::Instance();
}
