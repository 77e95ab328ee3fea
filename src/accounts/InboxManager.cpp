#include "accounts/InboxManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(InboxManager)

InboxManager& G::Inbox() {
    return InboxManager::Instance();
}
