#include "audio/MusicManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(MusicManager)

MusicManager& G::Music() {
    return MusicManager::Instance();
}
