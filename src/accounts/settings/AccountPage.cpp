/*
 * Shows the user id and whether Facebook and Google are linked, and starts signing in or out on a
 * press. Nothing waits for the result here: a press raises the busy indicator and hands over to
 * the network, and the outcome comes back through queue events, OnAccountConnected or OnLoggedOut.
 * ShowPlayer reads the state anew whenever the page is enabled, so what changed while it was
 * hidden is caught up. Derived pages extend Start and ShowFacebook and call these versions first.
 */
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
    G::User().OnAccountConnected += {this, &AccountPage::OnAccountConnected};
    // Ends the busy indicator that Connect put up, for the case of a logout.
    G::Firebase().OnLoggedOut += {this, [] { G::Popup()->floatingMainMenu->ShowLoading(false); }};
    CDebug::LogNotice("[PanelSettingAccount].LISTENERS ATTACHED !!!");
}

void AccountPage::OnDestroy() {
    CDebug::LogNotice("[PanelSettingAccount].LISTENERS DESTROYED !!!");
}

// A derived page that overrides this has to call it, or the four shared buttons get no handlers.
void AccountPage::Start() {
    googleSignInBtn->OnClick += {this, &AccountPage::ClickGoogleSigninBtn};
    fbLoginBtn->OnClick += {this, &AccountPage::ClickFBLoginBtn};
    buttonGameCenter->OnClick += {this, &AccountPage::PressedButtonGameCenter};
    buttonAppleID->OnClick += {this, &AccountPage::PressedButtonAppleID};
    // These two get handlers like the others but are switched off right away, on every platform.
    buttonGameCenter->object->SetActive(false);
    buttonAppleID->object->SetActive(false);
}

// ---- What is shown

void AccountPage::OnEnable() {
    ShowPlayer();
}

void AccountPage::ShowPlayer() {
    textUserID->SetText(G::User().UserID());
    // Virtual, so a derived page does its own extra work here too, not only on a queue event.
    ShowFacebook(G::Player().IsFacebookLoggedOn());
    ShowGoogle(G::Player().IsGoogleLoggedOn());
}

// Whose account it is, name and address, stays out of the log.
void AccountPage::OnAccountConnected(bool success, AccountSave account) {
    CDebug::LogNotice("[PanelSettingAccount].PanelSettingAccount.onAccountConnected : ", success, ", ",
                      account.AccountType);
    // Runs after a failure as well: it shows what the managers now hold, not what the arguments
    // say.
    ShowPlayer();
}

// A linked account shows its "linked" label and its button cannot be pressed; otherwise the label
// offers the login.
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
    // Set before the check for a blocked UI, so a press counts as a choice even when it starts
    // nothing.
    G::Data().DeviceData->FirstTimeLogin = false;
    if (G::UI()->IsBlocked()) return;
    G::EventQueue().CallEvent("OnProgressStart");
    G::Popup()->floatingMainMenu->ShowLoading(true);  // before the next tap
    // isLinked was read at the moment of the press. Both directions are tracked under the same
    // event name.
    isLinked ? network.LogOut() : network.Login();
    G::Tracking()->DoTrack(event);
}

void AccountPage::ClickFBLoginBtn() {
    Connect(G::ThirdParty()->Facebook, G::Player().IsFacebookLoggedOn(), "ConnectFacebookTapped");
}

void AccountPage::ClickGoogleSigninBtn() {
    Connect(G::ThirdParty()->Google, G::Player().IsGoogleLoggedOn(), "ConnectGoogleTapped");
}

// Announces progress and tracks the tap, but starts no sign-in and shows no busy indicator.
static void TapHidden(const char* event) {
    if (G::UI()->IsBlocked()) return;
    G::EventQueue().CallEvent("OnProgressStart");
    G::Tracking()->DoTrack(event);
}

void AccountPage::PressedButtonGameCenter() {
    TapHidden("ConnectGameCenterTapped");
}

void AccountPage::PressedButtonAppleID() {
    TapHidden("ConnectAppleTapped");
}

// Sees all events of the queue and picks four by exact name. Each one changes only the button of
// its own network, without asking the managers again.
void AccountPage::OnQueueEvent(EventItem& item) {
    if (item.EventName == "OnFacebookLoggedOn") ShowFacebook(true);
    if (item.EventName == "OnFacebookLoggedOut") ShowFacebook(false);
    if (item.EventName == "OnGoogleLoggedOn") ShowGoogle(true);
    if (item.EventName == "OnGoogleLoggedOut") ShowGoogle(false);
}
