#pragma once

#include <optional>

#include "core/records/BoosterType.h"
#include "core/records/db/LevelRows.h"
#include "core/util/Timer.h"
#include "economy/player/Price.h"
#include "saves/DataManager.h"

// What helps in a level and is used up by it. The booster manager makes one of each type.
class Booster : public RefTarget {
public:
    Booster(BoosterType type, std::shared_ptr<const BoosterDB> row);  // the row may be null

    BoosterType type() const { return _type; }
    std::string Name() const;
    std::string IconName() const;
    int amount() const { return save->amount; }  // that the player has
    void SetAmount(int amount);
    BoosterSave& Save() const { return *save; }

    void UpdatePrice();
    std::string GetValueAsString() const;
    static std::string FormatValueAsString(const std::string& value, const std::string& type);
    void Reset();

    Event<> OnAmountChanged;
    std::vector<Price> listPrices;
    std::optional<Timer> boosterTimer;  // of hints and lives that come back with time

private:
    BoosterType _type;
    std::shared_ptr<const BoosterDB> row;
    std::shared_ptr<BoosterSave> save;
};
