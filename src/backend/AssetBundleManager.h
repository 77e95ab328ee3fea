#pragma once

#include <map>

#include "core/engine/Singletons.h"
#include "platform/assets/AssetBundle.h"

// The one source of pictures, texts, sounds and templates that come in bundles.
class AssetBundleManager : public PersistentSingletonBehaviour<AssetBundleManager> {
public:
    CLASS(AssetBundleManager, Component)

    // Puts the files that came with the game where downloaded ones lie, unless they are there already.
    Routine CopyAllAssetInStreamingAssetsToPersistent(Action onFinished);

    // Gives the template from the bundle of the same name, or none.
    void FetchAssetAsync(std::string assetName, Callback<std::shared_ptr<Template>> onFetchCompleted);

    std::map<std::string, std::shared_ptr<AssetBundle>> listBundle;  // the open ones, by file name
};
