#pragma once

#include "platform/assets/Asset.h"

// Which bundles there are, with the dependencies of each: the data asset "assetbundlemanifest" in the bundle
// "AssetBundles".
//
//     {"BundleManifest": {"bundles": [{"name": "castle", "dependencies": ["shared"]}, {"name": "shared"}]}}
class BundleManifest : public DataAsset {
public:
    CLASS(BundleManifest, DataAsset)
    FIELDS(bundles)

    struct Bundle {
        std::string name;
        std::vector<std::string> dependencies;
        FIELDS(name, dependencies)
    };
    std::vector<Bundle> bundles;

    const Bundle* Find(std::string_view name) const;
    // Everything that must be open before this bundle is used, also what its dependencies need, in the
    // manifest's order. Empty for an unknown bundle.
    std::vector<std::string> AllDependencies(std::string_view name) const;
};
