#include "accounts/InboxManager.h"

REGISTER_CLASS(InboxManager)

InboxManager& G::Inbox() {
    return InboxManager::Instance();
}
