/*
 * Stores a chest for a commander's new level in the save and shows it through the floating menu.
 * Bring saves first and opens second, so a chest that finds no menu stays there for OpenNext. The
 * code here reads IsClaimed but does not set it.
 */
#include "hidden_object/meta/CommanderChests.h"

#include "core/records/save/UserData.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/ParseNumber.h"
#include "saves/DataManager.h"

static std::string ColorOf(int level) {
    constexpr const char* colors[] = {"Commander_Bronze", "Commander_Silver", "Commander_Gold",
                                      "Commander_Platinum"};
    // Level 2 gives Commander_Bronze and level 5 Commander_Platinum. Other levels, and the 0 that
    // stands for an unreadable LevelId, give plain Bronze.
    return level >= 2 && level <= 5 ? colors[level - 2] : "Bronze";
}

static void Open(const ChestRewardSave& chest) {
    UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu;
    if (!menu) return;  // it waits
    UIPopup* upgrades = G::Popup()->Queue().GetPopupInstance("UIPanelTechUpgrade");
    SceneObject* parent = upgrades && upgrades->object->IsActive() ? upgrades->object : nullptr;
    menu->ShowChestReward(chest.RewardTemplateId, nullptr, ColorOf(ParseInt(chest.LevelId).value_or(0)),
                          parent, "LEVEL UP!", false);
}

void CommanderChests::Bring(int commanderID, int level, const std::string& rewardTemplateId) {
    auto chest = std::make_shared<ChestRewardSave>("commander-" + ToString(commanderID) + "-",
                                                   ToString(level), rewardTemplateId);
    G::Data().UserData->ChestRewardSaves.push_back(chest);
    Open(*chest);
}

void CommanderChests::OpenNext() {
    // Bring adds at the end, so the first unclaimed chest is the oldest. One call opens one chest
    // at most.
    for (const auto& chest : G::Data().UserData->ChestRewardSaves)
        if (!chest->IsClaimed) return Open(*chest);
}

std::shared_ptr<ChestRewardSave> CommanderChests::FindWaiting(const std::string& rewardTemplateId) {
    return FindRow(G::Data().UserData->ChestRewardSaves, &ChestRewardSave::RewardTemplateId, rewardTemplateId,
                   &ChestRewardSave::IsClaimed, false);
}
