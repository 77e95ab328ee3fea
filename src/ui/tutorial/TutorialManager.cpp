/*
 * Registers TutorialManager and lets G::Tutorial hand out its one instance.
 */
#include "ui/tutorial/TutorialManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(TutorialManager)

TutorialManager& G::Tutorial() {
    return TutorialManager::Instance();
}
