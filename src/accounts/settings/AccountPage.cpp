#include "accounts/settings/AccountPage.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "backend/FirebaseManager.h"
#include "core/engine/EventQueueEngine.h"
#include "core/records/save/DeviceData.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"

REGISTER_CLASS(AccountPage)

void AccountPage::Awake() {
    G::EventQueue().OnEventCalled += {this, &AccountPage::OnQueueEvent};
    G::User().OnAccountConnected += {this, &AccountPage::ShowPlayer};
    G::Firebase().OnLoggedOut += {this, [] { G::Popup()->floatingMainMenu->ShowLoading(false); }};
}

void AccountPage::Start() {
    googleSignInBtn->OnClick += {this, &AccountPage::ClickGoogleSigninBtn};
    fbLoginBtn->OnClick += {this, &AccountPage::ClickFBLoginBtn};
    buttonGameCenter->object->SetActive(false);
    buttonAppleID->object->SetActive(false);
}

// ---- What is shown

void AccountPage::OnEnable() {
    ShowPlayer();
}

void AccountPage::ShowPlayer() {
    textUserID->SetText(G::User().UserID());
    ShowFacebook(G::Player().IsFacebookLoggedOn());
    ShowGoogle(G::Player().IsGoogleLoggedOn());
}

static void ShowAccount(Button* button, Text* label, bool isLinked, const char* linked, const char* login) {
    label->SetText(isLinked ? linked : login);
    button->interactable = !isLinked;
}

void AccountPage::ShowFacebook(bool isLinked) {
    ShowAccount(fbLoginBtn, fbBtnText, isLinked, "PanelSettingAccount_LinkedFB",
                "PanelSettingAccount_ButtonLoginFB");
}

void AccountPage::ShowGoogle(bool isLinked) {
    ShowAccount(googleSignInBtn, googleBtnText, isLinked, "PanelSettingAccount_LinkedGoogle",
                "PanelSettingAccount_ButtonLoginGoogle");
}

// ---- The player connects an account

// Whoever presses here has chosen how to play, so the next sign-in counts.
template <class Network>
static void Connect(Network& network, bool isLinked, const char* event) {
    G::Data().DeviceData->FirstTimeLogin = false;
    if (G::UI()->IsBlocked()) return;
    G::EventQueue().CallEvent("OnProgressStart");
    G::Popup()->floatingMainMenu->ShowLoading(true);  // before the next tap
    isLinked ? network.LogOut() : network.Login();
    G::Tracking()->DoTrack(event);
}

void AccountPage::ClickFBLoginBtn() {
    Connect(G::ThirdParty()->Facebook, G::Player().IsFacebookLoggedOn(), "ConnectFacebookTapped");
}

void AccountPage::ClickGoogleSigninBtn() {
    Connect(G::ThirdParty()->Google, G::Player().IsGoogleLoggedOn(), "ConnectGoogleTapped");
}

void AccountPage::OnQueueEvent(EventItem& item) {
    if (item.EventName == "OnFacebookLoggedOn") ShowFacebook(true);
    if (item.EventName == "OnFacebookLoggedOut") ShowFacebook(false);
    if (item.EventName == "OnGoogleLoggedOn") ShowGoogle(true);
    if (item.EventName == "OnGoogleLoggedOut") ShowGoogle(false);
}
