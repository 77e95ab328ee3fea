#pragma once

#include "core/engine/IEngine.h"

// Says that an engine is initialized, without what it needs and does for that.
inline void MarkInitialized(IEngine& engine) {
    struct Access : IEngine {
        static void Set(IEngine& engine) { engine.*& Access::isInitialized = true; }
    };
    Access::Set(engine);
    engine.OnInitialized(engine);
}
