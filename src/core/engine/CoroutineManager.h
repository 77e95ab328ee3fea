#pragma once

#include "core/engine/Singletons.h"

// Hosts the long-running routines (coroutines) of engines that have no scene object. Coroutines
// themselves: platform/routine/Routine.h.
class CoroutineManager : public SingletonPrefab<CoroutineManager> {
public:
    CLASS(CoroutineManager, Component)

    void Init() {}  // there is nothing to do: whoever calls it has made the host
};

namespace G {
::CoroutineManager* CoroutineManager();  // null while the game quits
}
