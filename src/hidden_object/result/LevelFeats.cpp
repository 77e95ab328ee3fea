// What the player has achieved in levels, for trophies: "Levels.Won".

#include <algorithm>

#include "core/records/save/UserData.h"
#include "core/util/Invoker.h"
#include "saves/DataManager.h"

namespace {

struct LevelFeats {
    int Won() const { return Count(&LevelMenuChallengeSave::ChallengeCompleted); }
    int BonusTasks() const { return Count(&LevelMenuChallengeSave::IsChallengeBonusRewardGiven); }
    int Chests() const { return Count(&LevelMenuChallengeSave::IsChallengeChestRewardGiven); }

private:
    static int Count(bool LevelMenuChallengeSave::*isDone) {
        const auto& levels = G::Data().UserData->LevelMenuChallengeSaves;
        return int(std::ranges::count_if(levels, [&](const auto& level) { return (*level).*isDone; }));
    }
};

READABLE(LevelFeats, Won, BonusTasks, Chests)
const bool isInG = Invoker::AddAccessor("Levels", [] { return ReadableType::Result(LevelFeats()); });

}  // namespace
