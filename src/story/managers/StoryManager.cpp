#include "story/managers/StoryManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(StoryManager)

StoryManager& G::Story() {
    return StoryManager::Instance();
}
