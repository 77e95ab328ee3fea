/*
 * Starts an asynchronous fetch of a template; without an initialized engine and a bundle manager
 * it returns false without calling back.
 */
#include "backend/FetchTemplate.h"

#include "backend/AssetBundleManager.h"
#include "core/engine/GameEngine.h"

bool FetchTemplate(const std::string& name, Callback<std::shared_ptr<Template>> onFetched) {
    GameEngine* engine = G::Engine();
    AssetBundleManager* bundles = G::AssetBundle();
    if (!engine || !engine->Initialized() || !bundles) return false;
    bundles->FetchAssetAsync<Template>(name, std::move(onFetched));
    return true;
}
