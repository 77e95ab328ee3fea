#pragma once

#include <map>
#include <optional>
#include <set>

#include "core/engine/Logger.h"
#include "core/engine/Singletons.h"
#include "platform/assets/AssetBundle.h"
#include "platform/draw/Sprite.h"
#include "platform/text/DateTime.h"

class AudioClip;
class BundleManifest;
class VideoClip;
struct ResourceFile;

// A bundle that is being opened, and who waits for it.
struct AssetBundleRequestCallback {
    Event<bool> callback;   // whether it could be opened
    Event<float> progress;  // how much of it is downloaded, 0 to 1
    RoutineHandle opening;
};

// The one source of pictures, texts, sounds and templates by name. What lies in a bundle that the device does
// not have is downloaded first.
//
//     G::AssetBundle()->FetchSpriteAsync("portrait_mira", {this, &Portrait::SetSprite});
//
// Every fetch calls back once, with null when there is no such thing; a download that fails is retried.
// A bundle is open as long as a fetch reads from it, an atlas was taken from it, another asset depends on it
// or a screen keeps it open. Then it closes at the end of the frame; what was taken from it stays.
class AssetBundleManager : public PersistentSingletonBehaviour<AssetBundleManager> {
public:
    CLASS(AssetBundleManager, Component)

    // Puts the files that came with the game where downloaded ones lie, unless these are newer.
    Routine CopyAllAssetInStreamingAssetsToPersistent(Action onFinished);

    // ---- One asset (AssetBundleFetches.cpp). The bundle is named like it unless another one is given; both
    // may be written in any case.
    using OnSprite = Callback<std::shared_ptr<Sprite>>;
    void FetchSpriteAsync(std::string assetName, OnSprite onFetchCompleted = {});
    void FetchSpriteAsync(std::string bundleName, std::string assetName, OnSprite onFetchCompleted);
    void FetchText(std::string assetName, Callback<std::shared_ptr<TextAsset>> onFetchCompleted);
    void FetchAudioAsync(std::string bundleName, std::string assetName,
                         Callback<std::shared_ptr<AudioClip>> onFetchCompleted);

    // `onProgress` gets how much of the bundle is downloaded, 0 to 1.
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
    // The same synchronously, when the device has the bundle. One that is not named like the asset stays
    // open.
    template <class T>
    void FetchAsset(std::string bundleName, std::string assetName,
                    Callback<std::shared_ptr<T>> onFetchCompleted) {
        Fetch(T::AssetType, std::move(bundleName), std::move(assetName), Untyped(onFetchCompleted));
    }
    template <class T>
    void FetchAsset(const std::string& assetName, Callback<std::shared_ptr<T>> onFetchCompleted) {
        FetchAsset<T>(assetName, assetName, std::move(onFetchCompleted));
    }
    void FetchSprite(const std::string& assetName, OnSprite onFetchCompleted) {
        FetchAsset<Sprite>(assetName, std::move(onFetchCompleted));
    }
    void FetchSprite(std::string bundleName, std::string assetName, OnSprite onFetchCompleted) {
        FetchAsset<Sprite>(std::move(bundleName), std::move(assetName), std::move(onFetchCompleted));
    }

    // Synchronously, from what was fetched before and from the UI's atlas; null when neither has it.
    std::shared_ptr<Sprite> GetSprite(const std::string& spriteName);
    std::shared_ptr<SpriteAtlas> atlasUI;  // the UI's, which the UIManager brings

    // ---- Atlases, each in the bundle of its name
    void FetchSpriteAtlasAsync(std::string bundleName, std::string assetName,
                               Callback<std::shared_ptr<SpriteAtlas>> onFetchCompleted);
    void FetchSpriteFromAtlas(std::string bundleName, std::string assetName, OnSprite onFetchCompleted);
    // Synchronously, from an open bundle.
    std::shared_ptr<SpriteAtlas> GetSpriteAtlas(const std::string& bundleName, const std::string& assetName);
    std::shared_ptr<Sprite> GetSpriteFromAtlas(const std::string& bundleName, const std::string& assetName);
    std::shared_ptr<VideoClip> GetVideoClip(const std::string& bundleName, const std::string& assetName);
    std::shared_ptr<AudioClip> GetAudioClip(const std::string& bundleName, const std::string& assetName);

    // ---- Whole bundles, for screens that keep them open. Their names are in lower case.
    void LoadAssetBundle(const std::string& key, const std::string& bundleName);
    void UnloadAssetBundle(const std::string& key);  // all that were opened under this key
    // Synchronously; false when there is no such file.
    bool loadBundle(const std::string& bundleName, const std::string& folder = Folder());
    // Asynchronously, and downloaded first when necessary. `onFinished` gets whether it is open.
    Routine LoadBundleAsync(std::string bundleName, std::string folder = Folder(),
                            Callback<bool> onFinished = {}, Callback<float> onProgress = {});
    // What is known of a bundle on its way, with one more who waits for it.
    std::shared_ptr<AssetBundleRequestCallback> GetAssetBundleRequestCallback(const std::string& bundleName,
                                                                              Callback<bool> onFinished);
    // The bundle stays open until somebody unloads it. While its download fails, each attempt gives null.
    void GetBundle(std::string name, Callback<std::shared_ptr<::AssetBundle>> onFinished);
    std::shared_ptr<BundleManifest> GetManifest(const std::string& name);  // of the bundle that holds it
    // At the end of the frame, whoever needs it. False when it is not open.
    bool UnloadBundle(const std::string& bundleName, bool unloadLoadedObject, Action onFinished = {});

    std::map<std::string, std::shared_ptr<::AssetBundle>> listBundle;  // the open ones, by file name

    // Reference counting: one more, or one less, that needs the bundle open.
    void AddBundleRequested(const std::string& name);
    void RemoveBundleRequested(const std::string& name);

    // ---- Dependencies (AssetBundleDependencies.cpp)
    void RegisterDependency(const std::string& assetName, const std::string& dependency);
    bool DependenciesLoaded(const std::string& asset) const;
    void UnloadDependency(const std::string& name);  // the asset is no longer in use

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
    Routine RunFetch(std::string type, std::string bundleName, std::string assetName,
                     OnAsset onFetchCompleted, Callback<float> onProgress);
    std::shared_ptr<Sprite> TakeSprite(const SpriteAtlas* atlas, const std::string& name);
    template <class T>
    std::shared_ptr<T> GetFromOpenBundle(const std::string& bundleName, const std::string& assetName) const;

    static constexpr Logger Log{"[AssetBundleManager]."};
    static void LogFetch(const char* form, const std::string& bundleName, const std::string& assetName);

    static std::string Folder();  // where downloaded bundles lie
    static const ResourceFile* FindInCatalogue(const std::string& bundleName);
    std::shared_ptr<::AssetBundle> FindOpen(const std::string& name) const;
    bool Remember(const std::string& name, const std::string& file, DateTime start,
                  std::shared_ptr<::AssetBundle> bundle);
    Routine OpenFile(std::string name, std::string folder,
                     std::shared_ptr<AssetBundleRequestCallback> request);
    static Routine AwaitDownload(std::string name, std::string file,
                                 std::shared_ptr<AssetBundleRequestCallback> request);
    static bool DropDamaged(const std::string& name);

    bool IsNeeded(const std::string& bundleName) const;
    bool HasDependents(const std::string& bundleName) const;
    Routine CloseUnlessNeeded(std::string name);
    Routine CloseAtEndOfFrame(std::string name, ::AssetBundle::Taken taken, Action onFinished);
    bool Close(const std::string& name, ::AssetBundle::Taken taken);

    using Names = std::vector<std::string>;
    Routine AwaitManifest();
    Names HoldDependencies(const std::string& bundleName);
    Routine OpenAll(Names bundles);
    bool OpenAllNow(const Names& bundles);
    void ReleaseDependencies(const Names& needed, const std::string& assetName, bool isTaken);

    std::map<std::string, std::shared_ptr<AssetBundleRequestCallback>> requests;  // by bundle
    std::map<std::string, int> bundleRequestedList;                    // how many fetches hold it open
    std::set<std::string> kept;                                        // open until somebody unloads them
    std::map<std::string, std::set<std::string>> screens;              // bundles, by the screen's key
    std::map<std::string, std::set<std::string>> dependencies;         // bundles, by the asset's name
    std::map<std::string, std::shared_ptr<BundleManifest>> manifests;  // by bundle
    std::map<std::string, std::shared_ptr<Sprite>> sprites;            // of atlases, by name
    std::optional<double> manifestAwaitedSince;                        // in real time
};

namespace G {
AssetBundleManager* AssetBundle();  // null while the game quits
}
