#include "backend/AssetBundleManager.h"

#include "backend/ShippedFiles.h"
#include "core/engine/G.h"
#include "core/util/Util.h"
#include "platform/data/Files.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(AssetBundleManager)

AssetBundleManager* G::AssetBundle() {
    return AssetBundleManager::Instance();
}

Routine AssetBundleManager::CopyAllAssetInStreamingAssetsToPersistent(Action onFinished) {
    ShippedFiles files;
    co_await files.Copy();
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
