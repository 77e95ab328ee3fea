#include "backend/AssetBundleManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(AssetBundleManager)

AssetBundleManager* G::AssetBundle() {
    return AssetBundleManager::Instance();
}
