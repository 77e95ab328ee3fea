#pragma once

#include "core/engine/AbstractEngine.h"
#include "hidden_object/meta/TimeTravelHandler.h"

// Items that work for a while once they are switched on.
class ActiveItemManager : public AbstractEngine<ActiveItemManager> {
public:
    CLASS(ActiveItemManager, PlainEngine)

    TimeTravelHandler TimeTravel;

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 0.5; }
};

namespace G {
ActiveItemManager& ActiveItem();
}
