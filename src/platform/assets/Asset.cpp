#include "platform/assets/Asset.h"

#include <algorithm>

REGISTER_CLASS(Asset)

namespace {

std::vector<AssetKind>& Kinds() {
    static std::vector<AssetKind> kinds;
    return kinds;
}

std::shared_ptr<Asset> ReadText(const std::string&, const std::string&, std::string bytes) {
    auto asset = std::make_shared<TextAsset>();
    if (bytes.starts_with("\xEF\xBB\xBF")) bytes.erase(0, 3);  // some editors mark UTF-8 files so
    asset->text = std::move(bytes);
    return asset;
}

const bool isRegisteredAsset =
    AssetKind::Register({"TextAsset", "texts", {".txt", ".json", ".csv"}, ReadText});

}  // namespace

// Kept in alphabetical order: which of several kinds is asked first must not depend on how the program was
// linked.
bool AssetKind::Register(AssetKind kind) {
    auto position =
        std::lower_bound(Kinds().begin(), Kinds().end(), kind.type,
                         [](const AssetKind& each, const std::string& type) { return each.type < type; });
    Kinds().insert(position, std::move(kind));
    return true;
}

const AssetKind* AssetKind::Find(std::string_view type) {
    for (const AssetKind& kind : Kinds())
        if (kind.type == type) return &kind;
    return nullptr;
}

const std::vector<AssetKind>& AssetKind::All() {
    return Kinds();
}

void TextAsset::Destroy() {
    text.clear();
    Asset::Destroy();
}
