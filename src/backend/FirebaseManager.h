#pragma once

#include "core/engine/AbstractEngine.h"
#include "core/records/save/PlayerSaves.h"

// The start of the outside services, and what they tell about this version of the game.
class FirebaseManager : public AbstractEngine<FirebaseManager> {
public:
    CLASS(FirebaseManager, PlainEngine)

    Event<std::string, SocialAccountSave> OnAuthFailed;  // a message for the player, and the account
    Event<> OnNeedUpdate;                                // the server knows this version no more
};
