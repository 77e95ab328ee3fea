#include "accounts/signin/GoogleManager.h"

#include "core/config/IGameConfig.h"
#include "core/engine/EventQueueEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/services/Services.h"

const SocialAdapter::Network GoogleManager::Google = {SocialAccountType::Google, "Google", "Google",
                                                      &PlayerManager::IsGoogleLoggedOn,
                                                      &PlayerManager::SetGoogleLoggedOn};

void GoogleManager::Initialize() {
    Services::Google().Configure(G::GameConfig().WebClientID());
    G::EventQueue().OnEventCalled += {this, &GoogleManager::OnEventCalled};
    ReportReady();
}

void GoogleManager::OnEventCalled(EventItem& item) {
    if (item.EventName != "DoGoogleLogin" && item.EventName != "DoGoogleLogout") return;
    item.Done = true;
    item.EventName == "DoGoogleLogin" ? Login() : SignOut();
}

void GoogleManager::Login() {
    Services::Google().SignIn({this, &GoogleManager::OnSignedIn});
}

// After a failure the record of a former account stays until the next answer.
void GoogleManager::OnSignedIn(ServiceResult result, SocialUser user) {
    if (!TakeAnswer(Google, result, user)) {
        OnCancelled();
        if (!result.IsCancelled()) return;
    }
    TellWhetherLoggedOn(Google);
}

void GoogleManager::LogOut() {
    AskToSignOut(Google, {this, &GoogleManager::SignOut});
}

// The service stays signed in: the player can come back without a question.
void GoogleManager::SignOut() {
    ForgetAccount(Google);
}
