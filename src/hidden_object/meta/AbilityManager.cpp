/*
 * Keeps one Ability per ID, made on demand, and finds it again by that ID. The list owns the
 * objects and the map holds plain pointers into it, so both are filled and emptied together. At
 * each update the abilities of the current chapter are polled, and events go out for upgrades that
 * are running or waiting to be collected.
 */
#include "hidden_object/meta/AbilityManager.h"

#include <algorithm>
#include <sstream>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "platform/text/ParseNumber.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(AbilityManager)

AbilityManager& G::AbilityManager() {
    return ::AbilityManager::Instance();
}

Engines AbilityManager::Dependencies() {
    return {&G::GameDB(), &G::Data()};
}

// Clearing the list destroys the abilities, so pointers handed out before this must not be used
// afterwards.
void AbilityManager::SetUp() {
    G::GameDB().DB->AddCharacterAbilityLevels();
    _abilities.clear();
    _abilityList.clear();
}

// ---- Finding them

Ability* AbilityManager::RegisterAbility(const std::string& id, const std::string& type,
                                         AbstractCharacter* owner) {
    auto known = _abilities.find(id);
    if (known != _abilities.end()) {
        CDebug::LogWarning("[AbilityManager].RegisterAbility already registered ", id);
        // The first object for an ID wins; the type and owner of a later call are ignored.
        return known->second;
    }
    CDebug::Log("[AbilityManager].RegisterAbility ID ", id);
    // The row is looked up before anything is stored, so an unknown type leaves list and map as
    // they were.
    auto row = FindRow(G::GameDB().DB->Abilities, &AbilityDB::AbilityType, type);
    if (!row) {
        CDebug::LogError("[AbilityManager].No ability of type '", type, "' for ", id);
        return nullptr;
    }
    // The list holds pointers, so an Ability keeps its address when the vector grows and those in
    // the map stay valid.
    _abilityList.push_back(std::make_unique<Ability>(id, row, owner));
    return _abilities[id] = _abilityList.back().get();
}

Ability* AbilityManager::GetAbility(const std::string& id) const {
    auto found = _abilities.find(id);
    if (found != _abilities.end()) return found->second;
    CDebug::LogWarning("[AbilityManager].GetAbility failed with ID ", id);
    return nullptr;
}

std::shared_ptr<AbilityLevelDB> AbilityManager::GetAbilityLevel(const std::string& id, int level) const {
    auto found = _abilities.find(id);
    if (found != _abilities.end()) return FindLevel(found->second->Levels(), level);

    // Without a made ability the ID itself tells what to look up:
    // "commander-2-1-commander_extraTime" splits into four parts, of which the fourth is the type
    // and the third, 1, the owner. A three-part warehouse ID ends in null here.
    std::vector<std::string> parts;
    std::istringstream text(id);
    for (std::string part; std::getline(text, part, '-');) parts.push_back(part);
    if (parts.size() != 4) return nullptr;
    // This match is exact, whereas FindLevel above accepts a lower row: with rows 1 and 3, level 2
    // gives row 1 there and none here.
    return FindRow(Ability::FindLevels(parts[3], ParseInt(parts[2])), &AbilityLevelDB::Level, level);
}

// ---- Upgrades

// Most have none under way, so that is asked first. Listeners may register others meanwhile.
void AbilityManager::UpdateEngine() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    const int chapterId = chapter ? chapter->ID() : 0;
    // Goes by index and asks for the size each time, because a listener that registers an ability
    // may make the vector reallocate, which would break iterators.
    for (size_t i = 0; chapter && i < _abilityList.size(); ++i) {
        Ability& ability = *_abilityList[i];
        // Read once, so a listener that changes the timer cannot cause both events in one pass.
        TimerState state = ability.timerUpgrading.State();
        if (state == TimerState::None || !ability.IsInChapter(chapterId)) continue;
        if (state == TimerState::Started) eventUpgradeStarted(ability);
        if (state == TimerState::Finished) eventUpgradeFinished(ability);
    }
}

std::vector<Ability*> AbilityManager::GetUpgrades(TimerState state) const {
    std::vector<Ability*> found;
    const Chapter* chapter = G::Chapter().CurrentChapter();
    for (const auto& ability : _abilityList)
        if (chapter && ability->timerUpgrading.State() == state && ability->IsInChapter(chapter->ID()))
            found.push_back(ability.get());
    return found;
}

std::vector<Ability*> AbilityManager::GetAbilityUpgraded() const {
    return GetUpgrades(TimerState::Finished);
}

Ability* AbilityManager::GetAbilityShortestTimeUpgrade() const {
    std::vector<Ability*> running = GetUpgrades(TimerState::Started);
    auto first = std::ranges::min_element(
        running, {}, [](const Ability* ability) { return ability->timerUpgrading.FinishTime; });
    // With no running upgrade min_element returns the end, which must not be dereferenced. Of
    // equal finish times the earlier registered one is taken.
    return first == running.end() ? nullptr : *first;
}
