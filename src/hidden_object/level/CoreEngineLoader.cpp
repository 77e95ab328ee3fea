#include "hidden_object/level/CoreEngineLoader.h"

#include "core/engine/G.h"

REGISTER_CLASS(CoreEngineLoader)

CoreEngineLoader* G::CoreEngineLoader() {
    return ::CoreEngineLoader::Instance();
}
