/*
 * Tells how many levels of a chapter are regular, whether its loop is open, and where the next
 * chest with a given reward is.
 */
#include "hidden_object/meta/Ladder.h"

#include "backend/GameDBEngine.h"
#include "core/records/RewardType.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "saves/DataManager.h"
#include "story/model/Chapter.h"

int RegularLevels(int chapterId) {
    constexpr int FirstChapter = 1010101;
    return chapterId == FirstChapter ? 15 : 30;
}

bool IsLoopOpen(const Chapter* chapter) {
    return chapter && chapter->IsLoopAvailable();
}

int NextLevelWith(RewardType reward, int chapterId) {
    auto latest = G::Data().UserData->GetLatestLevel(chapterId);
    auto row = latest->GetChallengeDB();
    // One whole loop past the regular levels is enough, since the rows repeat after it. From level
    // 12 of 30, the last level tried is 45.
    int last = std::max(latest->Level, RegularLevels(chapterId)) + LoopLevels;
    // The latest level itself counts too. Row and level advance together, and a missing row ends
    // the search with 0.
    for (int level = latest->Level; row && level <= last; row = row->GetLevelMenuChallenge(++level)) {
        const std::string& chest = row->ChallengeChestRewardTemplateId;
        if (FindRow(G::GameDB().DB->RewardTemplates, &RewardTemplateDB::Id, chest,
                    &RewardTemplateDB::RewardType, EnumName(reward)))
            return level;
    }
    return 0;
}
