#include "core/engine/CoroutineManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(CoroutineManager)

CoroutineManager* G::CoroutineManager() {
    return CoroutineManager::Instance();
}
