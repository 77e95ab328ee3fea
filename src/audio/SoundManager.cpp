#include "audio/SoundManager.h"

REGISTER_CLASS(SoundManager)

SoundManager* G::Sound() {
    return SoundManager::Instance();
}
