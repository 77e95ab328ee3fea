#pragma once

#include "core/engine/AbstractEngine.h"

// Messages to the player.
class InboxManager : public AbstractEngine<InboxManager> {
public:
    CLASS(InboxManager, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 300; }
};

namespace G {
InboxManager& Inbox();
}
