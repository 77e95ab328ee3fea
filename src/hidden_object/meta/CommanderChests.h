#pragma once

#include <memory>
#include <string>

struct ChestRewardSave;

// Each new level of a commander brings a chest. It waits in the save until the player has taken what is in
// it.
struct CommanderChests {
    static void Bring(int commanderID, int level, const std::string& rewardTemplateId);
    static void OpenNext();  // the one that waits longest, if any

    // Null when no such chest waits.
    static std::shared_ptr<ChestRewardSave> FindWaiting(const std::string& rewardTemplateId);
};
