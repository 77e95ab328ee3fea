#pragma once

#include "core/engine/AbstractEngine.h"
#include "hidden_object/meta/CommanderData.h"

// The commanders. Each chapter has one.
class CommanderManager : public AbstractEngine<CommanderManager> {
public:
    CLASS(CommanderManager, PlainEngine)

    CommanderData* GetCommander(int id) const;    // none when there is no such one
    CommanderData* GetSelectedCommander() const;  // of the current chapter; may be none
    const std::vector<std::unique_ptr<CommanderData>>& GetAllCommander() const { return _commanders; }
    Event<CommanderData&> eventCommanderLevelUp;

    Engines Needs() override;

protected:
    void SetUp() override { _commanders.clear(); }
    void Begin() override;  // makes them, once

private:
    std::vector<std::unique_ptr<CommanderData>> _commanders;
};

namespace G {
::CommanderManager& CommanderManager();
}
