#include "accounts/InviteManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(InviteManager)

InviteManager& G::Invite() {
    return InviteManager::Instance();
}
