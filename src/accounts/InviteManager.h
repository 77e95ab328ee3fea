#pragma once

#include "core/engine/AbstractEngine.h"

// The friends whom the player invited.
class InviteManager : public AbstractEngine<InviteManager> {
public:
    CLASS(InviteManager, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 300; }
};
