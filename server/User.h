#pragma once

#include "core/records/save/PlayerSaves.h"

// What the server knows of a player; the game gets the first part.
struct User : UserSave {
    using Super = UserSave;
    bool IsDeleted = false;           // at the player's wish: nobody else gets the ID
    std::vector<std::string> Proofs;  // hashes of the auth tokens of the devices that may act for the player
    FIELDS(IsDeleted, Proofs)
};
