/*
 * Signs the player in and out with Google on top of the shared adapter. Login asks the service,
 * and OnSignedIn stores the account and tells the listeners the new state. The same two actions
 * can be requested by name through the event queue. Signing out clears only the game's record of
 * the account.
 */
#include "accounts/signin/GoogleManager.h"

#include "core/config/IGameConfig.h"
#include "core/engine/EventQueueEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/services/Services.h"

const SocialAdapter::Network GoogleManager::Google = {SocialAccountType::Google, "Google", "Google",
                                                      &PlayerManager::IsGoogleLoggedOn,
                                                      &PlayerManager::SetGoogleLoggedOn};

void GoogleManager::Initialize() {
    Log("GoogleManager.Initialized(", Initialized(), ")");
    OnLoggedOn += [] { Log("GoogleManager.OnLoggedOn"); };
    OnLoggedOut += [] { Log("GoogleManager.OnLoggedOut"); };
    // Configured before ReportReady, so that nobody who waits for it signs in without the client
    // ID.
    Services::Google().Configure(G::GameConfig().WebClientID());
    G::EventQueue().OnEventCalled += {this, &GoogleManager::OnEventCalled};
    // Nothing has to be awaited here, so the manager is ready within Initialize.
    ReportReady();
}

void GoogleManager::OnEventCalled(EventItem& item) {
    if (item.EventName != "DoGoogleLogin" && item.EventName != "DoGoogleLogout") return;
    item.Done = true;
    // The event skips the confirmation that LogOut shows.
    item.EventName == "DoGoogleLogin" ? Login() : SignOut();
}

void GoogleManager::Login() {
    Log("GoogleManager.Login");
    Services::Google().SignIn({this, &GoogleManager::OnSignedIn});
}

// After a failure the record of a former account stays until the next sign-in.
void GoogleManager::OnSignedIn(ServiceResult result, SocialUser user) {
    Log("Google.Error : ", result.Error());
    Log("Google.Logged In : ", result.Succeeded());
    if (!TakeSignIn(Google, result, user)) {
        Log(result.IsCancelled() ? "User cancelled login" : "login error...");
        // Raised for errors as well as for a player who cancels.
        OnCancelled();
        for (const std::string& error : result.errors)
            Log("InnerException[", result.errors.front(), "] : ", error);
        // After a cancel the current state is told once more; after an error the listeners hear
        // OnCancelled alone.
        if (!result.IsCancelled()) return;
    }
    TellWhetherLoggedOn(Google);
}

void GoogleManager::LogOut() {
    AskToSignOut(Google, {this, &GoogleManager::SignOut});
}

// The service stays signed in: the player can come back without a question.
void GoogleManager::SignOut() {
    Log("GoogleManager.Logout");
    // Forgotten first, so that the state told next is already the signed-out one.
    ForgetAccount(Google);
    TellWhetherLoggedOn(Google);
}
