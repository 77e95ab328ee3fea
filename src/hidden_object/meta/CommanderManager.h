#pragma once

#include "core/engine/AbstractEngine.h"

// The commander of the current chapter.
class CommanderManager : public AbstractEngine<CommanderManager> {
public:
    CLASS(CommanderManager, PlainEngine)
};

namespace G {
::CommanderManager& CommanderManager();
}
