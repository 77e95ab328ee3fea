/*
 * Registers the jukebox's manager and gives access to its one instance.
 */
#include "audio/MusicManager.h"

REGISTER_CLASS(MusicManager)

MusicManager& G::Music() {
    return MusicManager::Instance();
}
