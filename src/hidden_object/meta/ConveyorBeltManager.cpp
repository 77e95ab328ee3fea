/*
 * Supplies the shared TechUnit code with what is special to the conveyor belt: its names, the
 * level cap of a chapter and the next level.
 */
#include "hidden_object/meta/ConveyorBeltManager.h"

#include <algorithm>

#include "hidden_object/meta/AbilityManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(ConveyorBeltManager)

ConveyorBeltManager& G::ConveyorBeltManager() {
    return ::ConveyorBeltManager::Instance();
}

ConveyorBeltManager::ConveyorBeltManager()
    : TechUnit("Conveyorbelt", "conveyor_belt",
               {"conveyorBelt_capacity", "conveyorBelt_objectTimeWindow", "conveyorBelt_hintedObjects",
                "conveyorBelt_colorSwitch"}) {}

Engines ConveyorBeltManager::Dependencies() {
    return {&G::AbilityManager(), &G::Chapter()};
}

int ConveyorBeltManager::ChapterCap(const Chapter& chapter) const {
    return chapter.MaxConveyorbeltLevel();
}

// Stops at the last level: with maxLevels 5, level 4 gives 5 and level 5 gives 5 again.
int ConveyorBeltManager::NextLevel() const {
    return std::min(maxLevels, Save().Level + 1);
}
