#pragma once

#include "core/engine/Singletons.h"

// Places hidden-object levels over the menu and takes them away again.
class CoreEngineLoader : public SingletonPrefab<CoreEngineLoader> {
public:
    CLASS(CoreEngineLoader, Component)
};

namespace G {
::CoreEngineLoader* CoreEngineLoader();  // none while the game quits
}
