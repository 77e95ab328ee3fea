#pragma once

#include "characters/Trophy.h"
#include "core/engine/AbstractEngine.h"

// The player's trophies.
class TrophyManager : public AbstractEngine<TrophyManager> {
public:
    CLASS(TrophyManager, PlainEngine)

    std::vector<std::unique_ptr<::Trophy>> Trophies;  // in the order of the database

    ::Trophy* GetTrophy(int id) const;  // null when there is no such trophy
    bool ClaimTrophy(::Trophy& trophy);

    Event<::Trophy&> OnTrophyUnlocked, OnTrophyUpdated, OnTrophyClaimed, OnFetchReward;

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;
    void PreInit() override;

protected:
    void SetUp() override;
    void UpdateEngine() override;
    double UpdateInterval() const override { return 0.5; }
};

namespace G {
TrophyManager& Trophy();
}
