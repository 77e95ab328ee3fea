/*
 * Counts the player's saved challenge levels by one of their flags and offers the counts through
 * G, worked out anew from the saves at each call.
 */
#include <algorithm>

#include "core/records/save/UserData.h"
#include "core/util/Invoker.h"
#include "saves/DataManager.h"

namespace {

// What the player has achieved in levels, for trophies: "Levels.Won".
struct LevelFeats {
    int Won() const { return Count(&LevelMenuChallengeSave::ChallengeCompleted); }
    int BonusTasks() const { return Count(&LevelMenuChallengeSave::IsChallengeBonusRewardGiven); }
    int Chests() const { return Count(&LevelMenuChallengeSave::IsChallengeChestRewardGiven); }

private:
    // The flag is passed as a pointer to a member: saves with true, false and true give 2.
    static int Count(bool LevelMenuChallengeSave::*isDone) {
        const auto& levels = G::Data().UserData->LevelMenuChallengeSaves;
        // Written with (*level).* because a shared_ptr has no ->* operator.
        return int(std::ranges::count_if(levels, [&](const auto& level) { return (*level).*isDone; }));
    }
};

}  // namespace

namespace G {
static LevelFeats Levels() {
    return {};
}
}  // namespace G

READABLE_FROM_G(Levels, LevelFeats, Won, BonusTasks, Chests)
