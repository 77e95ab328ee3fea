/*
 * Registers the invite engine's class and gives access to its instance.
 */
#include "accounts/InviteManager.h"

REGISTER_CLASS(InviteManager)

InviteManager& G::Invite() {
    return InviteManager::Instance();
}
