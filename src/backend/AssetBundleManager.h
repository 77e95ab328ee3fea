#pragma once

#include <map>

#include "core/engine/Singletons.h"
#include "platform/assets/AssetBundle.h"
#include "platform/draw/Sprite.h"

// The one source of pictures, texts, sounds and templates by name. What lies in a bundle that the device does
// not have is downloaded first.
//
//     G::AssetBundle()->FetchSpriteAsync("portrait_mira", {this, &Portrait::SetSprite});
//
// Names may be written in any case. Every fetch answers once, with none when there is no such thing.
class AssetBundleManager : public PersistentSingletonBehaviour<AssetBundleManager> {
public:
    CLASS(AssetBundleManager, Component)

    // Puts the files that came with the game where downloaded ones lie, unless these are newer.
    Routine CopyAllAssetInStreamingAssetsToPersistent(Action onFinished);

    // ---- One asset. The bundle is named like it unless another one is given.
    using OnSprite = Callback<std::shared_ptr<Sprite>>;
    void FetchSpriteAsync(std::string assetName, OnSprite onFetchCompleted = {});
    void FetchSpriteAsync(std::string bundleName, std::string assetName, OnSprite onFetchCompleted);
    void FetchText(std::string assetName, Callback<std::shared_ptr<TextAsset>> onFetchCompleted);

    template <class T>
    void FetchAssetAsync(std::string bundleName, std::string assetName,
                         Callback<std::shared_ptr<T>> onFetchCompleted, Callback<float> onProgress = {}) {
        FetchAsync(T::AssetType, std::move(bundleName), std::move(assetName), Untyped(onFetchCompleted),
                   std::move(onProgress));
    }
    template <class T>
    void FetchAssetAsync(const std::string& assetName, Callback<std::shared_ptr<T>> onFetchCompleted,
                         Callback<float> onProgress = {}) {
        FetchAssetAsync<T>(assetName, assetName, std::move(onFetchCompleted), std::move(onProgress));
    }
    // The same within the call, when the device has the bundle.
    template <class T>
    void FetchAsset(std::string bundleName, std::string assetName,
                    Callback<std::shared_ptr<T>> onFetchCompleted) {
        Fetch(T::AssetType, std::move(bundleName), std::move(assetName), Untyped(onFetchCompleted));
    }
    template <class T>
    void FetchAsset(const std::string& assetName, Callback<std::shared_ptr<T>> onFetchCompleted) {
        FetchAsset<T>(assetName, assetName, std::move(onFetchCompleted));
    }

    // At once, from what was asked for before and from the interface's atlas; none when neither has it.
    std::shared_ptr<Sprite> GetSprite(const std::string& spriteName);

    // ---- Whole bundles, for screens that keep them open
    void LoadAssetBundle(const std::string& key, const std::string& bundleName);
    void UnloadAssetBundle(const std::string& key);  // all that were opened under this key
    // At the end of the frame. False when it is not open.
    bool UnloadBundle(const std::string& bundleName, bool unloadLoadedObject, Action onFinished = {});
    void GetBundle(std::string name, Callback<std::shared_ptr<::AssetBundle>> onFinished);
    void UnloadDependency(const std::string& name);

    std::map<std::string, std::shared_ptr<::AssetBundle>> listBundle;  // the open ones, by file name

private:
    using OnAsset = Callback<std::shared_ptr<Asset>>;
    template <class T>
    static OnAsset Untyped(Callback<std::shared_ptr<T>> callback) {
        if (!callback) return {};
        return [callback](std::shared_ptr<Asset> asset) { callback(std::dynamic_pointer_cast<T>(asset)); };
    }
    void FetchAsync(const char* type, std::string bundleName, std::string assetName, OnAsset onFetchCompleted,
                    Callback<float> onProgress);
    void Fetch(const char* type, std::string bundleName, std::string assetName, OnAsset onFetchCompleted);

    std::map<std::string, std::shared_ptr<Sprite>> sprites;
};
