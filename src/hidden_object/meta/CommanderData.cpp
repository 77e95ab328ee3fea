#include "hidden_object/meta/CommanderData.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/meta/CommanderManager.h"
#include "story/managers/ChapterManager.h"

CommanderData::CommanderData(std::shared_ptr<const CommanderDB> given)
    : AbstractCharacter("commander"),
      row(std::move(given)),
      save([id = row->ID](UserData& data) { return data.GetCommanderSave(id); }) {}

std::string CommanderData::GetImageName(const Chapter* chapter) const {
    return LevelRowOf(ID(), GetLevel(chapter), G::GameDB().DB->CommanderLevels).Image;
}

Table<AbilityLevelDB> CommanderData::AbilityLevels() const {
    return RowsOf<AbilityLevelDB>(ID(), G::GameDB().DB->CommanderAbilityLevels);
}

bool CommanderData::IsSelected() const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    return chapter && chapter->CurrentCommanderId() == ID();
}

int CommanderData::LevelCount() const {
    return int(RowsOf<CommanderLevelDB>(ID(), G::GameDB().DB->CommanderLevels).size());
}

int CommanderData::ChapterCap(const Chapter& chapter) const {
    return chapter.MaxCommanderLevel();
}

// The place for the popup with the chest, which will give the rewards when the player claims them.
static void GiveChest(const std::string& rewardTemplateId) {
    if (!rewardTemplateId.empty()) RewardFactory::FetchRewardFromTemplate(rewardTemplateId);
}

void CommanderData::OnLevelReached() {
    auto reached = FindRow(G::GameDB().DB->CommanderLevels, &CommanderLevelDB::ID, ID(),
                           &CommanderLevelDB::Level, save->Level);
    if (reached) GiveChest(reached->CommanderUpgradeRewardTemplateId);
    G::CommanderManager().eventCommanderLevelUp(*this);
}
