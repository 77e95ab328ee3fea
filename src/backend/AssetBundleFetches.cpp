/*
 * Turns a bundle name and an asset name into a loaded asset, passed to a callback or returned at
 * once. Asynchronous requests run through FetchAsync, which answers with a remembered sprite or
 * starts RunFetch; that routine holds the bundle, opens it with its dependencies, reads the asset,
 * calls back and lets go. Fetch reads from files on the device and turns to FetchAsync when they
 * cannot be opened. The getters for atlases and clips read only bundles that are open already.
 * TakeSprite remembers what was found in atlases, so later requests skip them.
 */
#include <string_view>

#include "backend/AssetBundleManager.h"
#include "backend/records/LocalCopy.h"
#include "backend/records/ResourceCatalogue.h"
#include "core/util/Util.h"
#include "platform/audio/AudioClip.h"
#include "platform/data/Files.h"
#include "platform/text/Utf8.h"
#include "platform/video/VideoClip.h"

// ---- Asynchronously

void AssetBundleManager::FetchSpriteAsync(std::string assetName, OnSprite onFetchCompleted) {
    FetchSpriteAsync(assetName, assetName, std::move(onFetchCompleted));
}

void AssetBundleManager::FetchSpriteAsync(std::string bundleName, std::string assetName,
                                          OnSprite onFetchCompleted) {
    // Looked up before GetSprite, because that enters a sprite of the UI's atlas into `sprites`:
    // afterwards the two cases could not be told apart.
    bool isCached = sprites.contains(assetName);
    // Without a callback nobody takes the sprite, so the search is skipped and the call only has
    // the bundle fetched.
    std::shared_ptr<Sprite> known = onFetchCompleted ? GetSprite(assetName) : nullptr;
    if (!known) return FetchAssetAsync<Sprite>(bundleName, assetName, onFetchCompleted);
    if (!isCached) Log("Found fetch sprite async item as atlas item: ", assetName);
    onFetchCompleted(known);
}

void AssetBundleManager::FetchText(std::string assetName,
                                   Callback<std::shared_ptr<TextAsset>> onFetchCompleted) {
    Log("FetchText : ", assetName);
    FetchAssetAsync<TextAsset>(assetName, std::move(onFetchCompleted));
}

void AssetBundleManager::FetchAudioAsync(std::string bundleName, std::string assetName,
                                         Callback<std::shared_ptr<AudioClip>> onFetchCompleted) {
    FetchAssetAsync<AudioClip>(std::move(bundleName), std::move(assetName), std::move(onFetchCompleted));
}

// `sprites` is searched with the name as written, the bundle with both names in lower case: "Hero"
// is looked up as "Hero" here, but read from its bundle as "hero".
void AssetBundleManager::FetchAsync(const char* type, std::string bundleName, std::string assetName,
                                    OnAsset onFetchCompleted, Callback<float> onProgress) {
    if (bundleName.empty() || assetName.empty()) return onFetchCompleted(nullptr);
    bool takesSprites =
        type == std::string_view(Sprite::AssetType) || type == std::string_view(Asset::AssetType);
    auto known = onFetchCompleted && takesSprites ? Util::SafeGet(sprites, assetName) : nullptr;
    if (known) return onFetchCompleted(known);

    StartRoutine(RunFetch(type, Utf8::ToLower(bundleName), Utf8::ToLower(assetName),
                          std::move(onFetchCompleted), std::move(onProgress)));
}

Routine AssetBundleManager::RunFetch(std::string type, std::string bundleName, std::string assetName,
                                     OnAsset onFetchCompleted, Callback<float> onProgress) {
    // Counted before the first wait, so that a check at the end of a frame finds the bundle in use
    // and leaves it open.
    AddBundleRequested(bundleName);
    co_await AwaitManifest();
    Names needed = HoldDependencies(bundleName);
    co_await OpenAll(needed);

    LogFetch("FetchAssetAsync", bundleName, assetName);
    if (requests.contains(bundleName)) ::Log::Info("Waiting for " + assetName + " to be loaded");
    std::shared_ptr<Asset> asset;
    std::shared_ptr<::AssetBundle> bundle;
    // Goes round again only when the bundle was closed during the load. With a damaged file, the
    // first pass deletes it and closes the bundle, and the second downloads it and reads anew. A
    // bundle that is still open but gave no asset ends the loop with null.
    do {
        Routine opening = LoadBundleAsync(bundleName, Folder(), {}, onProgress);
        co_await std::move(opening);
        bundle = FindOpen(bundleName);
        Log("[FetchAssetAsync] ([", bundleName, "] [", assetName, "]).Result : ", bundle != nullptr);
        if (!bundle) break;
        std::shared_ptr<AssetLoad> load = bundle->LoadAsync(type, assetName);
        co_await load;
        asset = load->asset;
        // DropDamaged only deletes the file. Without Close, LoadBundleAsync would find the name in
        // `listBundle` and settle for the same damaged bundle.
        if (!load->Error().empty() && DropDamaged(bundleName)) Close(bundleName, ::AssetBundle::Taken::Keep);
    } while (!asset && !bundle->IsOpen());  // damaged, or closed by a screen meanwhile

    if (asset && type == SpriteAtlas::AssetType) kept.insert(bundleName);  // for GetSpriteFromAtlas
    ReleaseDependencies(needed, assetName, asset != nullptr);
    onFetchCompleted(asset);
    // Comes last, so that the bundle is held while the callback runs. With two fetches from one
    // bundle, the first takes the count from 2 to 1, and the second to 0, which starts the check
    // for closing.
    RemoveBundleRequested(bundleName);
}

void AssetBundleManager::LogFetch(const char* form, const std::string& bundleName,
                                  const std::string& assetName) {
    std::string file = Folder() + "/" + bundleName;
    bool exists = Files::Exists(file);
    Log("[", form, "] AssetBundleManager.FetchAsset([", bundleName, "], [", assetName, "])");
    Log("[", form, "] Exists(", file, ") = ", exists);
    if (exists) return;
    const ResourceFile* res = FindInCatalogue(bundleName);
    Log("[Res : ", res ? ::ToString(*res) : "", "][", form, "] Asset : [", bundleName, "]:[", assetName,
        "] not found. trying to download first...");
}

// ---- Synchronously

void AssetBundleManager::Fetch(const char* type, std::string bundleName, std::string assetName,
                               OnAsset onFetchCompleted) {
    std::string bundle = Utf8::ToLower(bundleName), name = Utf8::ToLower(assetName);
    if (!onFetchCompleted)
        Log.Warning("FetchAsset<", type, ">: onFetchCompleted is null - will only load the asset");
    LogFetch("FetchAsset", bundle, name);
    Names needed = HoldDependencies(bundle);
    // The bundle itself comes first: when it cannot be opened, its dependencies are not tried.
    bool isOpen = loadBundle(bundle) && OpenAllNow(needed);
    std::shared_ptr<Asset> asset = isOpen ? FindOpen(bundle)->Load(type, name) : nullptr;
    ReleaseDependencies(needed, name, asset != nullptr);
    // With neither a file nor an entry in the catalogue, a download has nothing to bring, so the
    // answer is null at once.
    if (!isOpen && !LocalCopy(bundle).Exists() && !FindInCatalogue(bundle)) {
        Log.Warning("Resource '", bundle, "' not found in ProjectResources !!!");
        return onFetchCompleted(nullptr);
    }
    if (!isOpen) return FetchAsync(type, bundle, name, std::move(onFetchCompleted), {});

    onFetchCompleted(asset);
    // Goes by the asset's name: after ("common", "icon_a") it checks "icon_a", and "common" stays
    // open. Atlases are left out, since GetSpriteFromAtlas needs their bundle open later.
    if (type != std::string_view(SpriteAtlas::AssetType)) StartRoutine(CloseUnlessNeeded(name));
}

std::shared_ptr<Sprite> AssetBundleManager::GetSprite(const std::string& spriteName) {
    if (auto known = Util::SafeGet(sprites, spriteName)) return known;
    return TakeSprite(atlasUI.get(), spriteName);
}

// Accepts null for an atlas that did not come. Only a hit is remembered, so a name missed in one
// atlas can still be found in another.
std::shared_ptr<Sprite> AssetBundleManager::TakeSprite(const SpriteAtlas* atlas, const std::string& name) {
    std::shared_ptr<Sprite> sprite = atlas ? atlas->GetSprite(name) : nullptr;
    if (sprite) sprites[name] = sprite;
    return sprite;
}

// Opens nothing itself. The bundle's name is looked up as given, while fetches enter theirs in
// lower case.
template <class T>
std::shared_ptr<T> AssetBundleManager::GetFromOpenBundle(const std::string& bundleName,
                                                         const std::string& assetName) const {
    std::shared_ptr<::AssetBundle> bundle = FindOpen(bundleName);
    return bundle ? bundle->Load<T>(assetName) : nullptr;
}

std::shared_ptr<VideoClip> AssetBundleManager::GetVideoClip(const std::string& bundleName,
                                                            const std::string& assetName) {
    if (FindOpen(bundleName)) Log("load video clip ", bundleName, " ", assetName);
    return GetFromOpenBundle<VideoClip>(bundleName, assetName);
}

std::shared_ptr<AudioClip> AssetBundleManager::GetAudioClip(const std::string& bundleName,
                                                            const std::string& assetName) {
    if (FindOpen(bundleName)) Log("load audio clip ", bundleName, " ", assetName);
    return GetFromOpenBundle<AudioClip>(bundleName, assetName);
}

// ---- Atlases

void AssetBundleManager::FetchSpriteAtlasAsync(std::string bundleName, std::string assetName,
                                               Callback<std::shared_ptr<SpriteAtlas>> onFetchCompleted) {
    FetchAssetAsync<SpriteAtlas>(std::move(bundleName), std::move(assetName), std::move(onFetchCompleted));
}

void AssetBundleManager::FetchSpriteFromAtlas(std::string bundleName, std::string assetName,
                                              OnSprite onFetchCompleted) {
    if (auto known = Util::SafeGet(sprites, assetName)) return onFetchCompleted(known);
    auto onAtlas = [this, assetName, onFetchCompleted](std::shared_ptr<SpriteAtlas> atlas) {
        onFetchCompleted(TakeSprite(atlas.get(), assetName));
    };
    FetchSpriteAtlasAsync(bundleName, bundleName, onAtlas);
}

std::shared_ptr<SpriteAtlas> AssetBundleManager::GetSpriteAtlas(const std::string& bundleName,
                                                                const std::string& assetName) {
    return GetFromOpenBundle<SpriteAtlas>(bundleName, assetName);
}

std::shared_ptr<Sprite> AssetBundleManager::GetSpriteFromAtlas(const std::string& bundleName,
                                                               const std::string& assetName) {
    if (auto known = Util::SafeGet(sprites, assetName)) return known;
    std::shared_ptr<Sprite> sprite = TakeSprite(GetSpriteAtlas(bundleName, bundleName).get(), assetName);
    if (!sprite) Log("GetSpriteFromAtlas ", assetName, " not found");
    return sprite;
}
