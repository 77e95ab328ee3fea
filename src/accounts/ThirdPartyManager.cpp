#include "accounts/ThirdPartyManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(ThirdPartyManager)

ThirdPartyManager* G::ThirdParty() {
    return ThirdPartyManager::Instance();
}

TrackingManager* G::Tracking() {
    ThirdPartyManager* thirdParty = ThirdParty();
    return thirdParty ? &thirdParty->Tracking : nullptr;
}
