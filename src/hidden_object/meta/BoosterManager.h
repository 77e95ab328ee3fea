#pragma once

#include <map>

#include "core/engine/AbstractEngine.h"
#include "hidden_object/meta/Booster.h"

// The player's boosters, those in use, and those that are unlimited for a while.
class BoosterManager : public AbstractEngine<BoosterManager> {
public:
    CLASS(BoosterManager, PlainEngine)

    Booster* GetBooster(BoosterType type) const;  // null before they are there
    bool HasBooster(BoosterType type) const;      // one at least, or without limit
    const std::map<BoosterType, std::unique_ptr<Booster>>& GetAllBooster() const { return _boosters; }

    // ---- Those without limit
    bool IsUnlimitedBoosterOn(BoosterType type) const;
    bool AreHintsUnlimited() const;
    void SetUnlimitedUntil(BoosterType type, DateTime end);
    void RemoveEndedUnlimited();

    // ---- In the level
    std::vector<BoosterType> activeBoosters;
    bool IsActive(BoosterType type) const;
    std::map<BoosterType, int> BoosterSlotReference;  // their places on the level's popup
    void ResetActiveBoosters();
    void AddActiveBooster(BoosterType type);
    void Equip(BoosterType type);  // the same for one of the player's own, for the next level
    void ConsumeEquipped();        // when the level begins
    void UnequipAll();             // when it never does

    void AddTemporaryBooster(BoosterType type, float seconds);
    bool UseTemporaryBooster(BoosterType type);  // whether it still works
    void RemoveTemporaryBooster(BoosterType type);
    void ResetTemporaryBoosters();

    // Raised twice a second, for as long as it is so.
    Event<Booster&> eventRechargeStarted, eventRechargeFinished;

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;

protected:
    void SetUp() override;
    void UpdateEngine() override;
    double UpdateInterval() const override { return 0.5; }

private:
    std::map<BoosterType, std::unique_ptr<Booster>> _boosters;
    std::vector<BoosterType> taken;                  // into the level that loads
    std::map<BoosterType, float> temporaryBoosters;  // until when, in game time
};

namespace G {
::BoosterManager& BoosterManager();
}
