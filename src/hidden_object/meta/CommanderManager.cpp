#include "hidden_object/meta/CommanderManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "hidden_object/meta/AbilityManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(CommanderManager)

CommanderManager& G::CommanderManager() {
    return ::CommanderManager::Instance();
}

Engines CommanderManager::Needs() {
    return {&G::AbilityManager()};
}

void CommanderManager::Begin() {
    for (const auto& row : G::GameDB().DB->Commanders) {
        if (GetCommander(row->ID)) continue;
        _commanders.push_back(std::make_unique<CommanderData>(row));
        _commanders.back()->Init();
    }
}

CommanderData* CommanderManager::GetCommander(int id) const {
    return ListUtil::FindByID(_commanders, id);
}

CommanderData* CommanderManager::GetSelectedCommander() const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    CommanderData* commander = chapter ? GetCommander(chapter->CurrentCommanderId()) : nullptr;
    if (commander) commander->FollowLevel();
    return commander;
}
