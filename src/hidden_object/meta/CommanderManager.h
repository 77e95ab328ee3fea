#pragma once

#include "hidden_object/meta/AbstractCharacterManager.h"
#include "hidden_object/meta/CommanderData.h"

// The commanders. Each chapter has one.
class CommanderManager : public AbstractCharacterManager<CommanderManager, CommanderData> {
public:
    CLASS(CommanderManager, PlainEngine)

    CommanderData* GetCommander(int id) const { return Get(id); }  // null when there is no such one
    // Of the current chapter; may be null.
    CommanderData* GetSelectedCommander() const { return GetSelected(); }
    const std::vector<std::unique_ptr<CommanderData>>& GetAllCommander() const { return characters; }
    Event<CommanderData&> eventCommanderLevelUp;

protected:
    void Begin() override;
};

namespace G {
::CommanderManager& CommanderManager();
}
