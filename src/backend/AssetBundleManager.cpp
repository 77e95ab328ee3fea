#include "backend/AssetBundleManager.h"

#include "backend/records/ResourceCatalogue.h"
#include "core/engine/G.h"
#include "core/util/Util.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(AssetBundleManager)

AssetBundleManager* G::AssetBundle() {
    return AssetBundleManager::Instance();
}

namespace {

ListStreamingAssets ReadManifest() {
    ListStreamingAssets list;
    std::string file = Folders::Shipped() + "/streaming_assets_manifest.json";
    Guarded(file, [&] { ReadJson(Files::Read(file).value_or(""), list); });
    return list;
}

}  // namespace

Routine AssetBundleManager::CopyAllAssetInStreamingAssetsToPersistent(Action onFinished) {
    std::string folder = Util::GetPersistentDataPathProjectResources();
    std::vector<std::string> paths = ReadManifest().files;
    for (std::string path : Util::FixFilePaths(paths)) {
        if (path.ends_with(".meta")) continue;
        std::string source = Util::PathInside(Folders::Shipped(), path.substr(path.starts_with('/')));
        std::string target = Util::PathInside(folder, path.substr(path.rfind('/') + 1));
        if (source.empty() || target.empty() || Files::Exists(target)) continue;
        co_await Util::CopyFile(source, target);
    }
    onFinished();
}

void AssetBundleManager::FetchAsync(const char* type, std::string bundleName, std::string assetName,
                                    OnAsset onFetchCompleted, Callback<float>) {
    std::string file = Util::PathInside(Util::GetPersistentDataPathProjectResources(), bundleName);
    std::shared_ptr<::AssetBundle>& bundle = listBundle[bundleName];
    if (!bundle && Files::Exists(file)) bundle = ::AssetBundle::Open(file);
    onFetchCompleted(bundle ? bundle->Load(type, assetName) : nullptr);
}

std::shared_ptr<Sprite> AssetBundleManager::GetSprite(const std::string& spriteName) {
    auto known = sprites.find(spriteName);
    if (known != sprites.end()) return known->second;
    std::shared_ptr<SpriteAtlas> atlas = G::UI()->atlasUI;
    std::shared_ptr<Sprite> sprite = atlas ? atlas->GetSprite(spriteName) : nullptr;
    if (sprite) sprites[spriteName] = sprite;
    return sprite;
}

void AssetBundleManager::UnloadAssetBundle(const std::string&) {}
