/*
 * Finds the row that a level is played with, its neighbours and conditions, and the level that a
 * player has reached. Beyond a chapter's regular levels, where its loop is open, a limited set of
 * rows is used again and again while the level number in the save goes on rising. So the Level of
 * a save and the Level of its row may differ, and one must not be taken for the other.
 */
#include "core/records/Ladder.h"

#include <algorithm>

#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"

int RegularLevels(int chapterId) {
    constexpr int FirstChapter = 1010101;
    return chapterId == FirstChapter ? 15 : 30;
}

// Without a loaded GameDB or a row for the chapter, the loop counts as closed.
static bool IsLoopOpen(int chapterId) {
    if (!GameDB::Current()) return false;
    auto chapter = FindRow(GameDB::Current()->Chapters, &ChapterDB::Id, chapterId);
    return chapter && chapter->IsLoopAvailable;
}

// ---- From row to row

namespace {

using Condition = LevelMenuChallengeConditionDB;

Table<Condition> ConditionsOf(const LevelMenuChallengeDB& level, const Table<Condition>& table) {
    // Both keys are needed, as level numbers begin anew in each chapter.
    return FindRows(table, &Condition::ChapterId, level.ChapterId, &Condition::Level, level.Level);
}

std::shared_ptr<Condition> FirstOf(ConditionType type, const Table<Condition>& conditions) {
    return FindRow(conditions, &Condition::ConditionType, EnumName(type));
}

// The row that a level beyond the regular ones is played with.
int LoopRow(int level, int regularLevels) {
    // The remainder runs from 0 to LoopLevels - 1, so the result lies between regularLevels and
    // regularLevels + LoopLevels - 1, however high the level is.
    return level % LoopLevels + regularLevels;
}

}  // namespace

std::shared_ptr<LevelMenuChallengeDB> LevelMenuChallengeDB::GetLevelMenuChallenge(int level) const {
    bool isLoopOpen = IsLoopOpen(ChapterId);
    int regularLevels = RegularLevels(ChapterId);
    // With the loop closed the number stays as it is and looping rows are passed over below, so a
    // level that has only such a row gives null.
    if (isLoopOpen && level > regularLevels) level = LoopRow(level, regularLevels);

    for (const auto& row : GameDB::Current()->LevelMenuChallenges)
        if (row->ChapterId == ChapterId && row->Level == level && (isLoopOpen || !row->IsLooping)) return row;
    return nullptr;
}

std::shared_ptr<LevelMenuChallengeDB> LevelMenuChallengeDB::GetNextLevelMenuChallenge() const {
    int regularLevels = RegularLevels(ChapterId);
    // In the first chapter, level 14 leads to 15 in any case, but 15 leads on only where the loop
    // is open.
    if (Level < regularLevels) return GetLevelMenuChallenge(Level + 1);
    if (!IsLoopOpen(ChapterId)) return nullptr;
    return GetLevelMenuChallenge(LoopRow(Level + 1, regularLevels));
}

std::shared_ptr<LevelMenuChallengeDB> LevelMenuChallengeDB::GetPreviousLevelMenuChallenge() const {
    int regularLevels = RegularLevels(ChapterId);
    // Level 1 asks for level 0 here, so the result is null as long as the tables have no such row.
    return GetLevelMenuChallenge(Level > regularLevels ? LoopRow(Level - 1, regularLevels) : Level - 1);
}

bool LevelMenuChallengeDB::HasNextNonLoopingLevel() const {
    auto next = GetNextLevelMenuChallenge();
    // False at the end of the ladder as well as before a looping row.
    return next && !next->IsLooping;
}

Table<LevelMenuChallengePassConditionDB> LevelMenuChallengeDB::getChallengeConditions() const {
    return ConditionsOf(*this, GameDB::Current()->LevelMenuChallengePassConditions);
}

std::shared_ptr<LevelMenuChallengePassConditionDB> LevelMenuChallengeDB::getChallengeCondition(
    ConditionType type) const {
    return FirstOf(type, getChallengeConditions());
}

Table<LevelMenuChallengeBonusRewardConditionDB> LevelMenuChallengeDB::getChallengeRewardConditions() const {
    return ConditionsOf(*this, GameDB::Current()->LevelMenuChallengeBonusRewardConditions);
}

std::shared_ptr<LevelMenuChallengeBonusRewardConditionDB> LevelMenuChallengeDB::getChallengeRewardCondition(
    ConditionType type) const {
    return FirstOf(type, getChallengeRewardConditions());
}

// ---- The player's levels

std::shared_ptr<LevelMenuChallengeDB> LevelMenuChallengeSave::GetChallengeDB() const {
    if (!GameDB::Current()) return nullptr;
    bool isLoopOpen = IsLoopOpen(ChapterId);
    // Any usable row of the chapter will do, since only its ChapterId matters:
    // GetLevelMenuChallenge then makes the real choice by Level.
    for (const auto& row : GameDB::Current()->LevelMenuChallenges)
        if (row->ChapterId == ChapterId && (isLoopOpen || !row->IsLooping))
            return row->GetLevelMenuChallenge(Level);
    return nullptr;
}

bool LevelMenuChallengeSave::Unlocked(UserData& userData) const {
    if (Level < 2) return true;
    auto row = GetChallengeDB();
    if (!row || row->Level < 2) return false;
    // Goes by the level number of the save, not of the row, so each round of the loop has to be
    // earned anew. Level 7 needs level 6 completed; those before it are not looked at.
    return userData.GetLevelMenuChallengeSave(ChapterId, Level - 1)->ChallengeCompleted;
}

int LevelMenuChallengeSave::CurrentLoop() const {
    // With 30 regular levels, 31 to 30 + LoopLevels give 0 and the level after that gives 1. The
    // clamp keeps regular levels at 0 and everything after the fifth round at 4.
    return std::clamp((Level - RegularLevels(ChapterId) - 1) / LoopLevels, 0, 4);
}

// ChapterId stays, so the save goes on belonging to its chapter, as level 1.
void LevelMenuChallengeSave::Reset() {
    Score = 0;
    OldHighScore = 0;
    Level = 1;
    ChallengeCompleted = false;
}

static constexpr int MaxLevels = 100'000;  // damaged saves may name any number

std::shared_ptr<LevelMenuChallengeSave> UserData::GetLatestLevel(int chapterId) {
    auto saves = FindRows(LevelMenuChallengeSaves, &LevelMenuChallengeSave::ChapterId, chapterId);
    // Only the local list gets shorter; the user's own saves stay, damaged ones included.
    std::erase_if(saves, [](const auto& save) { return save->Level < 1 || save->Level > MaxLevels; });
    // A single save is taken as it is, without asking whether it is unlocked or whether the loop
    // is open.
    if (saves.size() == 1) return saves.front();

    bool isLoopOpen = IsLoopOpen(chapterId);
    int latest = 1;
    for (const auto& save : saves) {  // not the user's own list: Unlocked may add to that
        if (!save->ChallengeCompleted && !save->Unlocked(*this)) continue;  // that one is a search
        // Progress made in a loop that is closed now does not count, which leads the player back
        // to the regular levels.
        if (!isLoopOpen && save->Level > RegularLevels(chapterId)) continue;
        // The saves may come in any order. With 1 to 4 completed and saves for 5 and 9 that are
        // not, 5 is unlocked by 4, while 9 is skipped for want of a completed 8: the result is 5.
        latest = std::max(latest, save->Level);
    }
    return GetLevelMenuChallengeSave(chapterId, latest);
}
