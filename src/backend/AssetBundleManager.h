#pragma once

#include <map>

#include "core/engine/Singletons.h"
#include "platform/assets/AssetBundle.h"
#include "platform/draw/Sprite.h"

// The one source of pictures, texts, sounds and templates that come in bundles.
class AssetBundleManager : public PersistentSingletonBehaviour<AssetBundleManager> {
public:
    CLASS(AssetBundleManager, Component)

    // Puts the files that came with the game where downloaded ones lie, unless they are there already.
    Routine CopyAllAssetInStreamingAssetsToPersistent(Action onFinished);

    // Gives the template from the bundle of the same name, or none.
    void FetchAssetAsync(std::string assetName, Callback<std::shared_ptr<Template>> onFetchCompleted);

    // At once, from what was asked for before and from the interface's atlas; none when neither has it.
    std::shared_ptr<Sprite> GetSprite(const std::string& spriteName);

    std::map<std::string, std::shared_ptr<AssetBundle>> listBundle;  // the open ones, by file name
    std::map<std::string, std::vector<std::string>> bundleGroups;    // bundles that one screen needs together
    void UnloadAssetBundle(const std::string& group);

private:
    std::map<std::string, std::shared_ptr<Sprite>> sprites;
};
