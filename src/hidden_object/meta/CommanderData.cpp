#include "hidden_object/meta/CommanderData.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/meta/CommanderManager.h"
#include "story/model/Chapter.h"
#include "ui/menus/UIPanelFloatingMainMenu.h"
#include "ui/popups/UIPopupManager.h"

CommanderData::CommanderData(std::shared_ptr<const CommanderDB> given)
    : CharacterModel("commander", given,
                     [id = given->ID](UserData& data) { return data.GetCommanderSave(id); }) {}

Table<CommanderLevelDB> CommanderData::Levels() const {
    return FindRows(G::GameDB().DB->CommanderLevels, &CommanderLevelDB::ID, ID());
}

Table<AbilityLevelDB> CommanderData::AbilityLevels() const {
    auto rows = FindRows(G::GameDB().DB->CommanderAbilityLevels, &CommanderAbilityLevelDB::ID, ID());
    return {rows.begin(), rows.end()};
}

int CommanderData::SelectedID(const Chapter& chapter) const {
    return chapter.CurrentCommanderId();
}

int CommanderData::ChapterCap(const Chapter& chapter) const {
    return chapter.MaxCommanderLevel();
}

static std::string ChestColor(int level) {
    constexpr const char* colors[] = {"Commander_Bronze", "Commander_Silver", "Commander_Gold",
                                      "Commander_Platinum"};
    return level >= 2 && level <= 5 ? colors[level - 2] : "Bronze";
}

// The chest gives its rewards when the player claims them. Where there is no screen for it, they come at once.
static void GiveChest(const std::string& rewardTemplateId, int level) {
    if (rewardTemplateId.empty()) return;
    UIPopupManager* popups = G::Popup();
    UIPanelFloatingMainMenu* menu = popups ? popups->floatingMainMenu : nullptr;
    UIPopup* techUpgrade = popups ? popups->Queue().GetPopupInstance("UIPanelTechUpgrade") : nullptr;
    if (menu && menu->ShowChestReward(rewardTemplateId, nullptr, ChestColor(level),
                                      techUpgrade ? techUpgrade->object : nullptr, "LEVEL UP!", false))
        return;
    RewardFactory::FetchRewardFromTemplate(rewardTemplateId);
}

void CommanderData::OnLevelReached() {
    auto reached = FindRow(G::GameDB().DB->CommanderLevels, &CommanderLevelDB::ID, ID(),
                           &CommanderLevelDB::Level, Save().Level);
    if (reached) GiveChest(reached->CommanderUpgradeRewardTemplateId, reached->Level);
    G::CommanderManager().eventCommanderLevelUp(*this);
}
