#pragma once

#include "backend/records/InviteRequests.h"
#include "core/engine/AbstractEngine.h"

// The friends whom the player invited.
class InviteManager : public AbstractEngine<InviteManager> {
public:
    CLASS(InviteManager, PlainEngine)

    Event<bool, std::string, InviteResponse> OnInvite;  // whether it worked, and what the server said

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 300; }
};

namespace G {
InviteManager& Invite();
}
