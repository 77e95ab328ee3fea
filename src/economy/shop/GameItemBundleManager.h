/*
 * Declares the engine that owns all bundles and packs and carries their events. Bundles and packs
 * raise these events themselves through G::GameItemBundle(), so listeners need to know only this
 * one object. Lookups return plain pointers into what it owns.
 */
#pragma once

#include <map>

#include "core/engine/AbstractEngine.h"
#include "economy/shop/GameItemBundle.h"
#include "economy/shop/GameItemBundlePack.h"

// Offers of several packs together.
class GameItemBundleManager : public AbstractEngine<GameItemBundleManager> {
public:
    CLASS(GameItemBundleManager, PlainEngine)

    std::vector<std::unique_ptr<::GameItemBundle>> listGameItemBundle;  // on sale when the game began
    // Packs register their own address with the store, so they are held by pointer and stay in
    // place when a vector grows.
    std::map<int, std::vector<std::unique_ptr<GameItemBundlePack>>> dictGameItemBundlePack;  // by bundle
    Ref<::GameItemBundle> currentGameItemBundle;  // the one that its panel shows

    std::vector<GameItemBundlePack*> GetGameItemBundlePack(int bundleID) const;
    GameItemBundlePack* GetCurrentGameItemBundlePack(int gameItemID) const;  // of the current bundle

    Event<::GameItemBundle&> eventOnGameItemBundleMeetRequirement, eventOnGameItemBundleCompleted;
    Event<GameItemBundlePack&> eventOnGameItemBundlePackBuySuccess, eventOnGameItemBundlePackBuyFailed,
        eventOnGameItemBundlePackClaimed, eventOnGameItemBundlePackCompleted;

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;

protected:
    void SetUp() override;
    // Sets the pace at which bought packs are given out and bundles are checked for completion.
    double UpdateInterval() const override { return 0.5; }
    void UpdateEngine() override;

private:
    void CreateGameItemBundles();
    void CreateGameItemBundlePacks();
};

namespace G {
GameItemBundleManager& GameItemBundle();
}
