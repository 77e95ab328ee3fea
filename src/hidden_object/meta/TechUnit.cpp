/*
 * Ties one saved upgrade level to abilities that are registered for each chapter. Create has to
 * run before abilities are looked up, as it registers them under the same AbilityID that
 * GetAbility builds later. The saved level may be higher than the current chapter allows, so _db
 * and sprite go by Level, not by the save.
 */
#include "hidden_object/meta/TechUnit.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "core/engine/CDebug.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/meta/AbilityManager.h"
#include "story/managers/ChapterManager.h"

TechUnit::TechUnit(std::string type, std::string prefix, std::vector<std::string> abilityTypes)
    : techUpgradeType(std::move(type)),
      idPrefix(std::move(prefix)),
      _listAbilityType(std::move(abilityTypes)) {}

void TechUnit::Create(const char* name) {
    CDebug::Log(name, *G::GameDB().DB);
    const auto& levels = G::GameDB().DB->TechUpgradeLevels;
    // The number of rows for this type replaces the default, so the database decides how far the
    // level can go.
    maxLevels = int(FindRows(levels, &TechUpgradeLevelDB::TechUpgradeType, techUpgradeType).size());
    for (const auto& chapter : G::Chapter().Chapters)
        for (const std::string& type : _listAbilityType)
            G::AbilityManager().RegisterAbility(AbilityID(*chapter, type), type, nullptr);
}

std::string TechUnit::AbilityID(const Chapter& chapter, const std::string& type) const {
    return CDebug::Join(idPrefix, '-', chapter.ID(), '-', type);
}

// With a saved level of 3 and a cap of 2 this gives 2. The save keeps its 3, which counts again in
// a chapter with a higher cap. Without a current chapter nothing is capped.
int TechUnit::Level() const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    return chapter ? std::min(Save().Level, ChapterCap(*chapter)) : Save().Level;
}

std::shared_ptr<TechUpgradeLevelDB> TechUnit::_db() const {
    return FindRow(G::GameDB().DB->TechUpgradeLevels, &TechUpgradeLevelDB::TechUpgradeType, techUpgradeType,
                   &TechUpgradeLevelDB::Level, Level());
}

std::string TechUnit::sprite() const {
    auto level = _db();
    return level ? level->ImageName : "";
}

Ability* TechUnit::GetAbility(const std::string& type) const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    return chapter ? G::AbilityManager().GetAbility(AbilityID(*chapter, type)) : nullptr;
}

std::vector<Ability*> TechUnit::GetAllAbility() const {
    std::vector<Ability*> abilities;
    for (const std::string& type : _listAbilityType)
        if (Ability* ability = GetAbility(type)) abilities.push_back(ability);
    return abilities;
}

float TechUnit::GetProgress() const {
    return Ability::ProgressOf(GetAllAbility());
}

void TechUnit::LevelUp() {
    std::vector<Ability*> abilities = GetAllAbility();
    // all_of is true for an empty list, so without the first test the level would rise when no
    // chapter is current.
    if (!abilities.empty() && std::ranges::all_of(abilities, &Ability::isLevelMax)) SetLevel(NextLevel());
}
