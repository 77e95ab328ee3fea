/*
 * Finds where a player stands on a chapter's ladder, from the saves and from whether the loop is
 * open.
 */
#include "core/records/db/Ladder.h"

#include "core/engine/G.h"
#include "core/records/save/UserData.h"
#include "story/managers/ChapterManager.h"

int RegularLevels(int chapterId) {
    constexpr int FirstChapter = 1010101;
    return chapterId == FirstChapter ? 15 : 30;
}

bool IsLoopOpen(const Chapter* chapter) {
    return chapter && chapter->IsLoopAvailable();
}

std::shared_ptr<LevelMenuChallengeSave> GetLatestLevel(UserData& user, int chapterId) {
    Table<LevelMenuChallengeSave> saves;
    for (const auto& save : user.LevelMenuChallengeSaves)
        if (save->ChapterId == chapterId) saves.push_back(save);
    // A lone save is returned as it is, without the checks below.
    if (saves.size() == 1) return saves.front();

    bool isLoopOpen = IsLoopOpen(G::Chapter().GetChapter(chapterId));
    int latest = 0;
    for (const auto& save : saves) {  // not the user's own list: Unlocked may add to that
        if (!save->Unlocked() && !save->ChallengeCompleted) continue;
        // Loop saves do not count while the loop is closed: in chapter 1010101, unlocked saves 14,
        // 15 and 16 give 15.
        if (!isLoopOpen && save->Level > RegularLevels(chapterId)) continue;
        latest = std::max(latest, save->Level);
    }
    return user.GetLevelMenuChallengeSave(chapterId, std::max(latest, 1));
}
