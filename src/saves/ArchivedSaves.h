#pragma once

#include <string>

#include "backend/records/CloudSave.h"

// Saves that nobody plays at present. They stay in the device's store when a sign-out empties it.
class ArchivedSaves {
public:
    // What could not be read: the next save writes over it. Gives the name of the copy.
    static std::string KeepDamaged(const std::string& key);

    // The game of somebody who is signed out before the cloud has all of it. It waits for the same player;
    // that of a guest, whom nobody can ever sign in as again, for the next guest.
    static void Keep(const CloudData& game);
    static CloudData Find(const UserSave& player);  // may be empty
    static void Forget(const UserSave& player);
    static bool HaveGame(const UserData& game);            // or an earlier state of it
    static bool HaveReceived(const std::string& receipt);  // see UserData

    // What the guest has paid for goes along into the game of an account, once: it leaves the guest's.
    static void MovePurchases(UserData& to);

    // With a deleted account. Whose the damaged ones are cannot be told.
    static void ForgetAll(const UserSave& player);

    static bool Holds(const std::string& key);
};
