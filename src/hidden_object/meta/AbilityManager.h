#pragma once

#include <map>

#include "core/engine/AbstractEngine.h"
#include "hidden_object/meta/Ability.h"

// What commanders, drones, warehouse and conveyor belt can be upgraded in.
class AbilityManager : public AbstractEngine<AbilityManager> {
public:
    CLASS(AbilityManager, PlainEngine)

    // Made when it is new; null for a type that the database does not know. Its ID has four parts for
    // commanders and drones, see AbstractCharacter, and three for the others:
    // "warehouse-1010101-warehouse_capacity".
    Ability* RegisterAbility(const std::string& id, const std::string& type, AbstractCharacter* owner);
    Ability* GetAbility(const std::string& id) const;  // or null
    const std::vector<std::unique_ptr<Ability>>& GetAllAbilities() const { return _abilityList; }
    // The row for this level, or for the nearest lower one; of an ability that has not been made, only the
    // first. Null when there is none.
    std::shared_ptr<AbilityLevelDB> GetAbilityLevel(const std::string& id, int level) const;

    // Upgrades of the current chapter
    Ability* GetAbilityShortestTimeUpgrade() const;    // finished next; often null
    std::vector<Ability*> GetAbilityUpgraded() const;  // to be collected

    // The first two are raised twice a second, for as long as it is so.
    Event<Ability&> eventUpgradeStarted, eventUpgradeFinished, eventAbilityLevelUp;

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;

protected:
    void SetUp() override;
    void UpdateEngine() override;
    double UpdateInterval() const override { return 0.5; }

private:
    std::vector<Ability*> GetUpgrades(TimerState state) const;

    std::vector<std::unique_ptr<Ability>> _abilityList;
    std::map<std::string, Ability*> _abilities;
};

namespace G {
::AbilityManager& AbilityManager();
}
