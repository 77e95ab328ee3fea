#include "story/managers/EpisodeManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(EpisodeManager)

EpisodeManager& G::Episode() {
    return EpisodeManager::Instance();
}
