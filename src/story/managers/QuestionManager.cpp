/*
 * Registers QuestionManager and gives access to its instance as G::Question().
 */
#include "story/managers/QuestionManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(QuestionManager)

QuestionManager& G::Question() {
    return QuestionManager::Instance();
}
