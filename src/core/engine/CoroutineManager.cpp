/*
 * Gives access to the routine host, passing on whatever Instance returns.
 */
#include "core/engine/CoroutineManager.h"

REGISTER_CLASS(CoroutineManager)

CoroutineManager* G::CoroutineManager() {
    return CoroutineManager::Instance();
}
