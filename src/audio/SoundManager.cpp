#include "audio/SoundManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(SoundManager)

SoundManager* G::Sound() {
    return SoundManager::Instance();
}
