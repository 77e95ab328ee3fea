/*
 * Ties the shared character code to the commanders' tables, save and chapter values. Level and
 * ability rows are looked up by the commander's ID on each call.
 */
#include "hidden_object/meta/CommanderData.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/meta/CommanderChests.h"
#include "hidden_object/meta/CommanderManager.h"
#include "story/model/Chapter.h"

// The row must not be null, since its ID selects the save. It is passed as a copy, because
// given->ID is read in the same call.
CommanderData::CommanderData(std::shared_ptr<const CommanderDB> given)
    : CharacterModel("commander", {"[Commander]."}, given, G::Data().UserData->GetCommanderSave(given->ID)) {}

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

// Looks up the level in the save, so the new one must be there already. The chest is stored before
// the event, so listeners can find it.
void CommanderData::OnLevelReached() {
    auto reached = FindRow(G::GameDB().DB->CommanderLevels, &CommanderLevelDB::ID, ID(),
                           &CommanderLevelDB::Level, Save().Level);
    if (reached && !reached->CommanderUpgradeRewardTemplateId.empty())
        CommanderChests::Bring(ID(), reached->Level, reached->CommanderUpgradeRewardTemplateId);
    G::CommanderManager().eventCommanderLevelUp(*this);
}
