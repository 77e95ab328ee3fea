/*
 * Finds the database row of a level, its neighbours and its conditions. Levels go on counting past
 * the regular ones while an open loop reuses the same 15 rows, so such a level is first turned
 * into the row it is played with. Conditions are looked up by the row's own level, so levels that
 * share a row share them too.
 */
#include "core/records/db/LadderRows.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/meta/Ladder.h"
#include "story/managers/ChapterManager.h"

namespace {

using Condition = LevelMenuChallengeConditionDB;

Table<Condition> ConditionsOf(const LevelMenuChallengeDB& level, const Table<Condition>& table) {
    return FindRows(table, &Condition::ChapterId, level.ChapterId, &Condition::Level, level.Level);
}

std::shared_ptr<Condition> FirstOf(ConditionType type, const Table<Condition>& conditions) {
    return FindRow(conditions, &Condition::ConditionType, EnumName(type));
}

// The row that a level beyond the regular ones is played with.
int LoopRow(int level, int regularLevels) {
    // Works because the regular levels, 15 or 30, are a multiple of LoopLevels. With 30, level 31
    // gives row 31, 44 gives 44, 45 gives 30 again and 47 gives 32.
    return level % LoopLevels + regularLevels;
}

}  // namespace

std::shared_ptr<LevelMenuChallengeDB> LevelMenuChallengeDB::GetLevelMenuChallenge(int level) const {
    bool isLoopOpen = IsLoopOpen(G::Chapter().GetChapter(ChapterId));
    int regularLevels = RegularLevels(ChapterId);
    // With the loop closed the level stays as it is, and the search below passes over looping
    // rows.
    if (isLoopOpen && level > regularLevels) level = LoopRow(level, regularLevels);

    for (const auto& row : G::GameDB().DB->LevelMenuChallenges)
        if (row->ChapterId == ChapterId && row->Level == level && (isLoopOpen || !row->IsLooping)) return row;
    return nullptr;
}

std::shared_ptr<LevelMenuChallengeDB> LevelMenuChallengeDB::GetNextLevelMenuChallenge() const {
    int regularLevels = RegularLevels(ChapterId);
    if (Level < regularLevels) return GetLevelMenuChallenge(Level + 1);
    if (!IsLoopOpen(G::Chapter().GetChapter(ChapterId))) return nullptr;
    // With 30 regular levels, row 44 leads back to row 30. GetLevelMenuChallenge converts once
    // more, which changes nothing: 31 to 44 map to themselves, and 30 is not converted.
    return GetLevelMenuChallenge(LoopRow(Level + 1, regularLevels));
}

std::shared_ptr<LevelMenuChallengeDB> LevelMenuChallengeDB::GetPreviousLevelMenuChallenge() const {
    int regularLevels = RegularLevels(ChapterId);
    // With 30 regular levels, row 31 goes back to 30, and row 30 to 29, not to row 44 at the end
    // of the loop.
    return GetLevelMenuChallenge(Level > regularLevels ? LoopRow(Level - 1, regularLevels) : Level - 1);
}

// False both when no level follows and when the one that follows is looping.
bool LevelMenuChallengeDB::HasNextNonLoopingLevel() const {
    auto next = GetNextLevelMenuChallenge();
    return next && !next->IsLooping;
}

Table<LevelMenuChallengePassConditionDB> LevelMenuChallengeDB::getChallengeConditions() const {
    return ConditionsOf(*this, G::GameDB().DB->LevelMenuChallengePassConditions);
}

std::shared_ptr<LevelMenuChallengePassConditionDB> LevelMenuChallengeDB::getChallengeCondition(
    ConditionType type) const {
    return FirstOf(type, getChallengeConditions());
}

Table<LevelMenuChallengeBonusRewardConditionDB> LevelMenuChallengeDB::getChallengeRewardConditions() const {
    return ConditionsOf(*this, G::GameDB().DB->LevelMenuChallengeBonusRewardConditions);
}

std::shared_ptr<LevelMenuChallengeBonusRewardConditionDB> LevelMenuChallengeDB::getChallengeRewardCondition(
    ConditionType type) const {
    return FirstOf(type, getChallengeRewardConditions());
}
