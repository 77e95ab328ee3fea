#include "hidden_object/level/CoreEngineLoader.h"

REGISTER_CLASS(CoreEngineLoader)

CoreEngineLoader* G::CoreEngineLoader() {
    return ::CoreEngineLoader::Instance();
}
