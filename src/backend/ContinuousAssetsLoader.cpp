/*
 * Registers the loader's class and gives access to its instance; Init just writes a log line.
 */
#include "backend/ContinuousAssetsLoader.h"

#include "core/engine/G.h"

REGISTER_CLASS(ContinuousAssetsLoader)

ContinuousAssetsLoader* G::ContinuousAssetsLoader() {
    return ::ContinuousAssetsLoader::Instance();
}

void ContinuousAssetsLoader::Init() {
    CDebug::Log("Init ContinuousAssetsLoader");
}
