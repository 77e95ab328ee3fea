/*
 * Works out from the saved challenge levels which one the player has got to. Unlocked needs both a
 * database row for the level and a completed save of the level before it. GetLatestLevel, given
 * several saves, takes the highest that is unlocked or completed, and counts levels beyond the
 * regular ones only while the chapter's loop is open.
 */
#include "core/records/save/LevelMenuChallengeSave.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "hidden_object/meta/Ladder.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

std::shared_ptr<LevelMenuChallengeDB> LevelMenuChallengeSave::GetChallengeDB() const {
    if (!G::GameDB().DB) return nullptr;
    bool isLoopOpen = IsLoopOpen(G::Chapter().GetChapter(ChapterId));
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
    // If RegularLevels gives 20 and LoopLevels is 10, levels 21 to 30 give 0, level 31 gives 1,
    // and from 61 on it stays at 4. Regular levels clamp to 0.
    return std::clamp((Level - RegularLevels(ChapterId) - 1) / LoopLevels, 0, 4);
}

void LevelMenuChallengeSave::Reset() {
    Score = 0;
    OldHighScore = 0;
    Level = 1;
    ChallengeCompleted = false;
}

static constexpr int MostLevels = 10'000;  // damaged saves may name any number

std::shared_ptr<LevelMenuChallengeSave> UserData::GetLatestLevel(int chapterId) {
    auto saves = FindRows(LevelMenuChallengeSaves, &LevelMenuChallengeSave::ChapterId, chapterId);
    std::erase_if(saves, [](const auto& save) { return save->Level < 1 || save->Level > MostLevels; });
    // A single save is taken as it is, without asking whether it is unlocked.
    if (saves.size() == 1) return saves.front();

    bool isLoopOpen = IsLoopOpen(G::Chapter().GetChapter(chapterId));
    // Level 1 is the result when no save passes the tests below.
    int latest = 1;
    for (const auto& save : saves) {  // not the user's own list: Unlocked may add to that
        if (!save->Unlocked() && !save->ChallengeCompleted) continue;
        if (!isLoopOpen && save->Level > RegularLevels(chapterId)) continue;
        latest = std::max(latest, save->Level);
    }
    return GetLevelMenuChallengeSave(chapterId, latest);
}
