/*
 * Carries out the steps that the networks share, with the Network record supplying the account
 * type, the event name and pointers to the flag's getter and setter. A sign-in result goes through
 * TakeSignIn, which sets the flag, updates the saved account and raises the event. A sign-out
 * passes AskToSignOut, then ForgetAccount, then TellWhetherLoggedOn, which removes the saved
 * account.
 */
#include "accounts/signin/SocialAdapter.h"

#include "core/engine/EventQueueEngine.h"
#include "economy/player/PlayerManager.h"

bool SocialAdapter::TakeSignIn(const Network& network, const ServiceResult& result, const SocialUser& user) {
    // A success without a user ID counts as a failure, and a failure also clears the logged-on
    // flag.
    bool hasAccount = result.Succeeded() && !user.Id.empty();
    (G::Player().*network.setLoggedOn)(hasAccount);
    if (!hasAccount) {
        G::EventQueue().CallEvent("OnProgressFinish");
        return false;
    }

    SocialAccountSave& account = *G::Player().GetAccountSave(network.type, false);
    // A network may name its user only the first time.
    bool isKnown = account.AccountId == user.Id;
    account.AccountId = user.Id;
    // The same ID with an empty name keeps the stored one. A different ID overwrites it even with
    // an empty name, so that the former user's details don't stay under the new ID. That is why
    // isKnown is worked out before AccountId changes.
    if (!isKnown || !user.Name.empty()) account.DisplayName = user.Name;
    if (!isKnown || !user.Email.empty()) account.Email = user.Email;

    // The secrets travel with the event alone, and are gone with it.
    SocialAccountSave withCredential = account;
    withCredential.Token = user.Token;
    withCredential.RawNonce = user.RawNonce;
    G::EventQueue().CallEvent("On" + network.eventName + "LoggedOn", {withCredential}, false);
    return true;
}

void SocialAdapter::AskToSignOut(const Network& network, Action signOut) {
    // With a handler, the player is signed out only if it runs the action; without one it happens
    // at once.
    if (OnBeforeLoggedOut.IsCallable())
        OnBeforeLoggedOut(network.name, signOut);
    else
        signOut();
}

void SocialAdapter::ForgetAccount(const Network& network) {
    (G::Player().*network.setLoggedOn)(false);
    // A copy, because TellWhetherLoggedOn removes the saved account afterwards.
    SocialAccountSave account = *G::Player().GetAccountSave(network.type, false);
    G::EventQueue().CallEvent("On" + network.eventName + "LoggedOut", {account}, false);
}

void SocialAdapter::TellWhetherLoggedOn(const Network& network) {
    if ((G::Player().*network.isLoggedOn)()) return OnLoggedOn();
    G::Player().RemoveAccountSave(network.type);
    OnLoggedOut();
}
