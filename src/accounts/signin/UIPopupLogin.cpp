/*
 * Runs the popup in which a guest either picks a network or goes on without an account. Start
 * wires every button: the network buttons share SignIn, while the guest button leads through a
 * confirmation to StayGuest. Both ways clear FirstTimeLogin and close the popup. While enabled,
 * the popup also listens to the user manager and closes when an authentication succeeds.
 */
#include "accounts/signin/UIPopupLogin.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "core/records/save/DeviceData.h"
#include "economy/player/PlayerManager.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"
#include "ui/localization/GameVersion.h"

REGISTER_CLASS(UIPopupLogin)

void UIPopupLogin::Start() {
    ShowGameVersion(textVersion);

    buttonLoginGuest->OnClick += {this, &UIPopupLogin::AskToStayGuest};
    ThirdPartyManager& services = *G::ThirdParty();
    const struct Account {
        Ref<Button>& button;
        const char* funnelEvent;
        Action login;
    } accounts[] = {
        {buttonLoginFacebook, "funnel__facebook_login", {&services.Facebook, &FacebookManager::Login}},
        {buttonLoginGooglePlay, "funnel__google_login", {&services.Google, &GoogleManager::Login}},
        {buttonLoginGamecenter, "funnel__gamecenter_login", {}},
        {buttonLoginApple, "funnel__apple_login", {}},
    };
    // The capture copies the whole entry, since the array ends with Start while the handlers live
    // on.
    for (const Account& account : accounts)
        account.button->OnClick += {this, [=, this] { SignIn(account.funnelEvent, account.login); }};
}

void UIPopupLogin::Show() {
    if (G::User().IsGuestUser() && !G::User().Authenticating) Super::Show();
}

void UIPopupLogin::HideLoginPanel() {
    CDebug::Log("[UILoadingInitial].HideLoginPanel");
    Hide();
}

void UIPopupLogin::OnEnable() {
    G::User().OnAuthCompleted += {this, &UIPopupLogin::OnAuthCompleted};
    G::User().OnLoggedOut += {this, &UIPopupLogin::OnLoggedOut};
}

// Mirrors OnEnable; without it, enabling the popup again would add the handlers a second time.
void UIPopupLogin::OnDisable() {
    G::User().OnAuthCompleted -= {this, &UIPopupLogin::OnAuthCompleted};
    G::User().OnLoggedOut -= {this, &UIPopupLogin::OnLoggedOut};
}

// A failed authentication leaves the popup as it is, so that the player can choose again.
void UIPopupLogin::OnAuthCompleted(bool success) {
    if (success) HideLoginPanel();
}

void UIPopupLogin::OnLoggedOut() {
    G::Tracking()->DoTrackOnce("funnel__logout");
}

// ---- Going on as a guest

void UIPopupLogin::AskToStayGuest() {
    if (!AcceptsInput()) return;
    // Counted when the question is put, so players who then cancel are included.
    G::Tracking()->DoTrackOnce("funnel__guest_login");
    G::Popup()->AddPopup({.type = PopupType::Confirmation,
                          .sTitle = "UIPopupNotification_Attention",
                          .sDescription = "UIPopupConfirmation_LoginAsGuest",
                          .sOptionYES = "TextOK",
                          .sOptionNO = "TextCancel",
                          .callbackAccept = {this, &UIPopupLogin::StayGuest}});
}

// Runs only when the confirmation is accepted; after a cancel the flags are untouched and the
// login popup is still there.
void UIPopupLogin::StayGuest() {
    G::Player().Save().isLoginShown = true;
    G::Data().DeviceData->FirstTimeLogin = false;
    HideLoginPanel();
}

// ---- Signing in. UserManager links the account to the guest's game.

void UIPopupLogin::SignIn(const char* funnelEvent, const Action& login) {
    if (!AcceptsInput()) return;
    G::Data().DeviceData->FirstTimeLogin = false;  // until then every sign-in is undone
    G::Tracking()->DoTrackOnce(funnelEvent);
    // Closed before the outcome is known. Nothing here opens the popup again if the sign-in fails
    // or is cancelled.
    HideLoginPanel();
    login();
}
