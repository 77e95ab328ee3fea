#pragma once

#include <set>
#include <string>
#include <vector>

#include "core/engine/Singletons.h"

class TextAsset;

// Prefetches what the current episode will need, while the player plays. It pauses while a screen loads or a
// level runs, and resumes where the last run of the game ended.
class ContinuousAssetsLoader : public SingletonPrefab<ContinuousAssetsLoader> {
public:
    CLASS(ContinuousAssetsLoader, Component)

    void Init();

private:
    Routine Run();
    Routine ListBundles();
    void AddBundlesOf(const std::string& fileName, std::shared_ptr<TextAsset> dialogue);
    void AddBundle(const std::string& name);
    void Prepare(const std::string& bundleName);

    std::vector<std::string> itemsToLoad;  // bundles, in the order of the story
    std::set<std::string> known;           // the same
    int fetches = 0;                       // under way
};

namespace G {
::ContinuousAssetsLoader* ContinuousAssetsLoader();  // null while the game quits
}
