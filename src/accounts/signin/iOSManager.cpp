/*
 * Turns four events of the queue into signing in to, or out of, the Game Center and an Apple ID.
 * Each sign-in asks its platform service, whose response ends in OnSignedIn; there TakeSignIn
 * stores the account and the listeners hear OnLoggedOn or OnCancelled. Each sign-out is first put
 * to AskToSignOut, and SignOut follows as its action. The two networks differ only in their
 * Network records and in how their responses are prepared.
 */
#include "accounts/signin/iOSManager.h"

#include "core/engine/EventQueueEngine.h"
#include "core/engine/MainThread.h"
#include "economy/player/PlayerManager.h"
#include "platform/services/Services.h"

// The Game Center goes by the account type Apple, not AppleID, and its event name makes
// "OnIOSLoggedOn" and "OnIOSLoggedOut". Swapping the two records would mix up the saved accounts.
const SocialAdapter::Network iOSManager::GameCenter = {SocialAccountType::Apple, "Game Center", "IOS",
                                                       &PlayerManager::IsAppleLoggedOn,
                                                       &PlayerManager::SetAppleLoggedOn};
const SocialAdapter::Network iOSManager::AppleID = {SocialAccountType::AppleID, "Apple", "AppleID",
                                                    &PlayerManager::IsAppleIDLoggedOn,
                                                    &PlayerManager::SetAppleIDLoggedOn};

void iOSManager::Initialize() {
    G::EventQueue().OnEventCalled += {this, &iOSManager::OnEventCalled};
    ReportReady();
}

void iOSManager::OnEventCalled(EventItem& item) {
    Log("onEventCalled : ", item);
    item.Done = true;  // whoever it is for: on these devices nothing is offered twice
    if (item.EventName == "DoIOSLogin") LoginGameCenter();
    if (item.EventName == "DoIOSLogout") LogoutGameCenter();
    if (item.EventName == "DoAppleIDLogin") LoginAppleID();
    if (item.EventName == "DoAppleIDLogout") LogoutAppleID();
}

void iOSManager::OnSignedIn(const Network& network, const ServiceResult& result, const SocialUser& user) {
    TakeSignIn(network, result, user) ? OnLoggedOn() : OnCancelled();
}

void iOSManager::SignOut(const Network& network) {
    // The flag has to be cleared first: TellWhetherLoggedOn reads it, and would otherwise report
    // the player as logged on and keep the saved account.
    ForgetAccount(network);
    TellWhetherLoggedOn(network);
}

// ---- The Game Center

void iOSManager::LoginGameCenter() {
    Services::GameCenter().SignIn({this, &iOSManager::OnGameCenterResponse});
}

void iOSManager::OnGameCenterResponse(ServiceResult result, SocialUser user) {
    Log("AuthenticatedGameCenter error log : [", result.Error(), "]");
    if (result.Succeeded()) {
        Log("Game Center Authenticated ", user.Id);
        Log("UserID : ", user.Id, ", Name : ", user.Name);
    } else {
        Log("Authenticate failed");
    }
    // Failures are passed on too, because TakeSignIn clears the flag and ends the busy indicator,
    // and OnCancelled follows.
    OnSignedIn(GameCenter, result, user);
}

void iOSManager::LogoutGameCenter() {
    AskToSignOut(GameCenter, {this, [this] { SignOut(GameCenter); }});
}

// ---- Sign in with Apple

void iOSManager::LoginAppleID() {
    Services::AppleID().SignIn({this, &iOSManager::OnAppleIDResponse});
}

// The system's own screen needs a moment to leave.
void iOSManager::OnAppleIDResponse(ServiceResult result, SocialUser user) {
    if (!result.Succeeded()) Log("Errors occurred: ", result.Error());
    if (user.Name.empty()) user.Name = "Anonymous";
    // Holds copies of the result and the user, as the parameters are gone when the action runs a
    // second later.
    Action takeResult = [=, this] { OnSignedIn(AppleID, result, user); };
    MainThread::Instance()->ExecuteAsync({this, takeResult}, 1_s);
}

void iOSManager::LogoutAppleID() {
    AskToSignOut(AppleID, {this, [this] { SignOut(AppleID); }});
}
