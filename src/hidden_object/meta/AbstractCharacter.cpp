/*
 * Works out which level of a character is in force, from its saved level and the limit of the
 * chapter, and keeps the abilities of that level at hand. Init subscribes to ability level-ups;
 * when such an event finds the abilities maxed, LevelUp raises the saved level and the abilities
 * are replaced by those of the new one. The ability manager owns the Ability objects, and the map
 * here only points to them.
 */
#include "hidden_object/meta/AbstractCharacter.h"

#include <algorithm>
#include <limits>

#include "core/engine/CDebug.h"
#include "hidden_object/meta/AbilityManager.h"
#include "platform/text/ParseNumber.h"
#include "story/managers/ChapterManager.h"

bool AbstractCharacter::IsSelected(const Chapter* chapter) const {
    if (!chapter) chapter = G::Chapter().CurrentChapter();
    return chapter && SelectedID(*chapter) == ID();
}

// ---- Its level

int AbstractCharacter::level() const {
    return GetLevel(nullptr);
}

// A chapter that sets no limit leaves the first level.
int AbstractCharacter::GetLevel(const Chapter* chapter) const {
    if (!chapter) chapter = G::Chapter().CurrentChapter();
    // With saved level 5 and a cap of 3 this gives 3; a cap of 0 gives 1. Without a chapter the
    // saved level counts unlimited.
    return chapter ? std::min(SavedLevel(), std::max(ChapterCap(*chapter), 1)) : SavedLevel();
}

int AbstractCharacter::MaxLevel() const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Here the cap is not raised to 1 as in GetLevel, so a cap of 0 gives 0 and CanLevelUp says
    // no.
    return chapter ? std::min(LevelCount(), ChapterCap(*chapter)) : LevelCount();
}

bool AbstractCharacter::CanLevelUp() const {
    return SavedLevel() < MaxLevel();
}

bool AbstractCharacter::AbilitiesMaxed() const {
    // Held below its saved level by the chapter, the character counts as done without a look at
    // its abilities.
    if (level() < SavedLevel()) return true;
    // Passive ones do not hold it back, and a level without abilities counts as maxed too.
    return std::ranges::all_of(abilities, [](const auto& entry) {
        const Ability& ability = *entry.second;
        return ability.isPassive() || ability.isLevelMax;
    });
}

// Also hears of others' abilities, those of the warehouse and the belt included.
void AbstractCharacter::OnAbilityLevelUp(Ability& ability) {
    if (!IsSelected()) return;
    // The chapter may have changed since the abilities were built; AbilitiesMaxed must judge those
    // of the level now in force.
    FollowLevel();
    Log("OnAbilityLevelUp ability type ", ability.abilityType(), " to level ", ability.level(),
        " is level max ", ability.isLevelMax);
    // Passive abilities are raised by LevelUp itself, so theirs must not start another one.
    if (!ability.isPassive() && AbilitiesMaxed() && CanLevelUp()) LevelUp();
}

void AbstractCharacter::LevelUp() {
    auto former = abilities;  // listeners may ask for others meanwhile
    for (auto& [type, ability] : former) {
        // Must come before the saved level changes, since level() depends on it. At level 3 a
        // passive ability with 2 levels is raised to 2 and no further.
        int last = std::min(level(), ability->GetAbilityLevelMaximum());
        while (ability->isPassive() && ability->level() < last) ability->LevelUp();
    }
    // Writes through the reference that SavedLevel returns; at the last level it stays there.
    SavedLevel() = std::min(SavedLevel() + 1, LevelCount());
    // The new level is passed explicitly, so the chapter's cap is not applied here; FollowLevel
    // brings the abilities back under it if they differ.
    UpdateCurrentLevelAbilities(SavedLevel());
    OnLevelReached();
    Log("Level up ", characterType, " ID ", ID(), " to level ", level());
}

// ---- Its abilities

void AbstractCharacter::Init() {
    Log("Try to initialize...");
    if (Initialized) return;
    // Set before the work, so that a repeated call cannot subscribe a second time.
    Initialized = true;
    G::AbilityManager().eventAbilityLevelUp += {this, &AbstractCharacter::OnAbilityLevelUp};
    UpdateCurrentLevelAbilities();
    Log("Initialized...");
}

void AbstractCharacter::UpdateCurrentLevelAbilities(int overrideLevel) {
    // Drops the pointers alone. The objects stay with the ability manager, and returning to a
    // level finds the same ones by their ID.
    abilities.clear();
    abilitiesLevel = overrideLevel >= 0 ? overrideLevel : level();
    for (const auto& row : AbilityLevels()) {
        // The match is exact: a level without rows of its own gets no abilities.
        bool isFound = row->Level == abilitiesLevel;
        Log("abilities found ", ID(), " ", row->AbilityType, " ", row->Level, " ", isFound,
            " VALUE: ", row->Value);
        if (isFound) RegisterAbility(row->AbilityType, abilitiesLevel);
    }
}

void AbstractCharacter::FollowLevel() {
    if (Initialized && abilitiesLevel != level()) UpdateCurrentLevelAbilities();
}

void AbstractCharacter::RegisterAbility(const std::string& type, int levelOverride) {
    std::string id = GetFullIdentifier(type, levelOverride);
    if (HasAbility(type))
        return CDebug::LogWarning("[AbstractCharacter].RegisterAbility already registered ", id);
    // Null for an unknown type is not stored, because the loops over the map dereference without a
    // test.
    if (Ability* ability = G::AbilityManager().RegisterAbility(id, type, this)) abilities[type] = ability;
}

std::string AbstractCharacter::GetFullIdentifier(const std::string& type, int levelOverride) const {
    int itsLevel = levelOverride >= 0 ? levelOverride : level();
    // AbilityManager::GetAbilityLevel splits this again by position, so the order of the parts
    // must stay, and a type containing '-' would not be found there. The level in it gives each
    // level an Ability of its own.
    return CDebug::Join(characterType, '-', itsLevel, '-', ID(), '-', type);
}

std::shared_ptr<AbilityLevelDB> AbstractCharacter::GetAbilityLevel(const std::string& type) const {
    auto found = abilities.find(type);
    return found == abilities.end() ? nullptr : found->second->CurrentLevel();
}

double AbstractCharacter::GetAbilityValue(const std::string& type, double otherwise) const {
    auto level = GetAbilityLevel(type);
    // The invariant culture reads the database's numbers alike in every player language. A value
    // that is no number gives the fallback, as a missing ability does.
    return level ? ParseDouble(level->Value, Culture::Invariant()).value_or(otherwise) : otherwise;
}

int AbstractCharacter::TotalAbilityLevelMaxedOut() const {
    return int(std::ranges::count_if(
        abilities, [](const auto& entry) { return !entry.second->isPassive() && entry.second->isLevelMax; }));
}

int AbstractCharacter::GetAllActiveActivityMinimumLevel() const {
    // Stays the largest int when there is no ability that can be bought, so callers must expect
    // that.
    int lowest = std::numeric_limits<int>::max();
    for (const auto& [type, ability] : abilities)
        if (!ability->isPassive()) lowest = std::min(lowest, ability->level());
    return lowest;
}
