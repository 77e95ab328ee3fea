#pragma once

#include <optional>

#include "core/records/db/LevelRows.h"
#include "core/util/Timer.h"
#include "economy/player/Price.h"
#include "saves/DataManager.h"

class AbstractCharacter;
enum class AdsStatus;

// The row of this level, or of the nearest lower one; null when there is none.
template <class Row>
std::shared_ptr<Row> FindLevel(const Table<Row>& levels, int level) {
    std::shared_ptr<Row> best;
    for (const auto& row : levels)
        if (row->Level <= level && (!best || row->Level > best->Level)) best = row;
    return best;
}

// What the hidden-object levels know of an upgradable value.
class AbstractAbility : public RefTarget {
public:
    AbstractAbility(std::string id, std::shared_ptr<const AbilityDB> row);

    const std::string& abilityType() const { return row->AbilityType; }
    const std::string& name() const { return row->Name; }
    const std::string& description() const { return row->Description; }
    bool isRecommended() const { return row->IsRecommended; }
    bool isPassive() const { return row->IsPassiveAbility; }  // rises with its owner
    const std::string& iconName() const { return row->IconName; }
    const std::string& effectNameSingular() const { return row->EffectName; }
    const std::string& effectNamePlural() const { return row->EffectNamePlural; }

    const std::string& ID() const { return id; }  // whose it is, and of which type
    int level() const { return save->Level; }
    int64_t upgradeStartTime() const { return save->UpgradeStartTime; }
    int64_t upgradeFinishTime() const { return save->UpgradeFinishTime; }
    bool doNotShowUpgradePopupConfirmation() const { return save->DoNotShowUpgradePopupConfirmation; }
    AbilitySave& Save() const { return *save; }

    // The value at the present level
    bool boolValue() const;
    int intValue() const;
    float floatValue() const;
    double doubleValue() const;
    std::string stringValue() const;
    double upgradeTime() const;  // seconds that the next level takes

    const Table<AbilityLevelDB>& Levels() const { return _listAbilityLevel; }
    int GetAbilityLevelMaximum() const { return int(_listAbilityLevel.size()); }
    std::shared_ptr<AbilityLevelDB> CurrentLevel() const { return _dbAbilityLevelCurrent; }
    std::shared_ptr<AbilityLevelDB> NextLevel() const { return _dbAbilityLevelNext; }

    // All of its type; for a commander or drone those with its ID.
    static Table<AbilityLevelDB> FindLevels(const std::string& abilityType, std::optional<int> ownerId);

    Timer timerUpgrading;
    bool isLevelMax = false;
    double shortenedTime = 0;  // seconds for the next upgrade alone; 0: what its level says

protected:
    std::string id;
    std::shared_ptr<const AbilityDB> row;
    std::shared_ptr<AbilitySave> save;
    Table<AbilityLevelDB> _listAbilityLevel;
    std::shared_ptr<AbilityLevelDB> _dbAbilityLevelCurrent, _dbAbilityLevelNext;
};

// An upgrade costs currency and time. It can be hastened, and is collected when its time is over. The ability
// manager makes these.
class Ability : public AbstractAbility {
public:
    // Abilities of warehouse and belt have no owner.
    Ability(std::string id, std::shared_ptr<const AbilityDB> row, AbstractCharacter* owner);

    void Load();  // takes over what the save holds
    void UpdateLevel();
    void UpdatePrice();

    PurchaseState BuyUpgrade();                          // pays and begins; not while one is under way
    Price GetUpdatePrice() const;                        // for finishing it now
    PurchaseState BuySpeedUpUpgrade(CurrencyType type);  // Advertisement: by watching one
    void LevelUp();  // collects the upgrade when its time is over; passive ones need none
    bool IsToBeCollected() const { return timerUpgrading.State() == TimerState::Finished; }
    bool IsInChapter(int chapterId) const;

    // As players read them
    std::string GetCurrentLevelValueAsString() const;
    std::string GetNextLevelValueAsString() const;
    static std::string FormatAbilityValueAsString(const std::string& value, const std::string& type);
    bool CurrentValueSingular() const;
    bool NextValueSingular() const;
    float GetAbilityProgressPercentage() const;  // 0 to 1
    float GetNextAbilityProgressPercentage() const;
    static float ProgressOf(const std::vector<Ability*>& abilities);  // of all together

    void Reset();

    std::vector<Price> listPrices;             // of the next level: all are to be paid
    bool isFree = false;                       // the next upgrade costs nothing; that one alone
    double minimumSpeedUpTimeInSeconds = 900;  // by an ad
    double speedUpValue = 2;                   // an ad divides the time by it
    const Ref<AbstractCharacter> owner;

private:
    bool IsSingular(const AbilityLevelDB* level) const;
    float ProgressAt(int level) const;
    void SaveTimer();
    void OnAdFinished(AdsStatus status);
};
