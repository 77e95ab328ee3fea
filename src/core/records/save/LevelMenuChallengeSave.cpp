/*
 * Places a saved level on its chapter's ladder, both as the database row that describes it and as
 * the number of its loop.
 */
#include "core/records/save/LevelMenuChallengeSave.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "core/data/DataManager.h"
#include "core/records/db/GameDB.h"
#include "core/records/db/Ladder.h"
#include "core/records/save/UserData.h"
#include "story/managers/ChapterManager.h"

std::shared_ptr<LevelMenuChallengeDB> LevelMenuChallengeSave::GetChallengeDB() const {
    if (!G::GameDB().DB) return nullptr;
    bool isLoopOpen = IsLoopOpen(G::Chapter().CurrentChapter());
    // The first row of the chapter that qualifies decides; looping rows are passed over while the
    // loop is closed.
    for (const auto& row : G::GameDB().DB->LevelMenuChallenges)
        if (row->ChapterId == ChapterId && (isLoopOpen || !row->IsLooping))
            return row->GetLevelMenuChallenge(Level);
    return nullptr;
}

bool LevelMenuChallengeSave::Unlocked() const {
    if (Level < 2) return true;
    auto row = GetChallengeDB();
    if (!row || row->Level < 2) return false;
    return G::Data().UserData->GetLevelMenuChallengeSave(ChapterId, Level - 1)->ChallengeCompleted;
}

int LevelMenuChallengeSave::CurrentLoop() const {
    // With 20 regular levels and loops of 10, level 31 gives 1. The clamp puts regular levels at 0
    // and holds later loops at 4.
    return std::clamp((Level - RegularLevels(ChapterId) - 1) / LoopLevels, 0, 4);
}

void LevelMenuChallengeSave::Reset() {
    Score = 0;
    OldHighScore = 0;
    Level = 1;
    ChallengeCompleted = false;
}
