/*
 * Looks up bundles by name in a manifest, and follows their dependencies through any number of
 * steps.
 */
#include "platform/assets/BundleManifest.h"

#include <set>

REGISTER_CLASS(BundleManifest)

const BundleManifest::Bundle* BundleManifest::Find(std::string_view name) const {
    for (const Bundle& bundle : bundles)
        if (bundle.name == name) return &bundle;
    return nullptr;
}

std::vector<std::string> BundleManifest::AllDependencies(std::string_view name) const {
    std::set<std::string, std::less<>> needed;
    std::vector<std::string_view> toVisit{name};
    while (!toVisit.empty()) {
        const Bundle* bundle = Find(toVisit.back());
        toVisit.pop_back();
        if (!bundle) continue;
        // Each name is visited once, so bundles that need each other do not loop, and the bundle
        // asked for is left out. Names the manifest lacks drop out below.
        for (const std::string& dependency : bundle->dependencies)
            if (dependency != name && needed.insert(dependency).second) toVisit.push_back(dependency);
    }
    std::vector<std::string> inOrder;
    for (const Bundle& bundle : bundles)
        if (needed.contains(bundle.name)) inOrder.push_back(bundle.name);
    return inOrder;
}
