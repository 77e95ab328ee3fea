#pragma once

#include <string>

#include "backend/records/CloudSave.h"

// Saves that nobody plays at present. They stay in the device's store when a sign-out empties it.
class ArchivedSaves {
public:
    // A copy of what could not be read, as the next save writes over it. Gives its key.
    static std::string KeepDamaged(const std::string& key);

    // The save of somebody who is signed out before the cloud has all of it. It waits for the same player;
    // that of a guest, whom nobody can ever sign in as again, for the next guest.
    static void Keep(const CloudData& save);
    static CloudData Find(const UserSave& player);  // may be empty
    static void Forget(const UserSave& player);
    static bool Contains(const UserData& save);           // or an earlier state of it
    static bool HasReceived(const std::string& receipt);  // see UserData

    // What the guest has paid for goes along into the save of an account, once: it leaves the guest's. But it
    // stays where it is while more was played there, unless the account has it already.
    static void MovePurchases(UserData& to);

    // With a deleted account. Whose the damaged ones are cannot be told.
    static void ForgetAll(const UserSave& player);
    // On this device. What that player has paid for stays here, as the store may tell of it only later.
    static bool WasDeletedHere(const std::string& userId);

    static bool Holds(const std::string& key);
};
