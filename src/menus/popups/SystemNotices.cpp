/*
 * Turns events of the engine, the network, the player and the accounts into popups. Init
 * subscribes to them; the account hooks follow in startListening once the third-party services are
 * initialized. Most handlers fill a PopupData and hand it to AddPopup, which only queues it, so
 * they return before the player has answered. What depends on the answer travels along as an
 * Action in callbackAccept or callbackCancel, and the caller's flow goes on from there.
 */
#include "menus/popups/SystemNotices.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "backend/FirebaseManager.h"
#include "backend/NetworkManager.h"
#include "core/config/IGameConfig.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "core/engine/MainThread.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupConfirmation.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/app/Device.h"
#include "platform/data/Preferences.h"

REGISTER_CLASS(SystemNotices)

void SystemNotices::Init() {
    // Handlers are added here, so a second call would double the notices. UIPopupManager::Init
    // guards against that.
    G::Player().OnPurchase += {this, &SystemNotices::onPurchase};
    G::Player().OnLevelUp += {this, [this](int level, RewardList, bool) { onLevelUp(level); }};
    G::Network()->OnNetworkStateChanged += {this, &SystemNotices::onNetworkStateChanged};
    G::Engine()->OnBeforeQuit += {this, &SystemNotices::onBeforeQuit};
    G::Engine()->OnBeforeRestart += {this, &SystemNotices::onBeforeRestart};
    G::Firebase().OnAuthFailed += {this, &SystemNotices::onFirebaseAuthFailed};
    G::Firebase().OnNeedUpdate += {this, &SystemNotices::onNeedUpdate};
    G::ThirdParty()->OnInitialized += {this, &SystemNotices::startListening};
    // The services may have been ready before the subscription above, and then their event would
    // come too late for us.
    startListening();
    StartRoutine(WatchDisk());
}

void SystemNotices::startListening() {
    // Reached both from Init and from OnInitialized. Whichever comes first with the services ready
    // does the work, the other one returns here.
    if (_isListening || !G::ThirdParty()->Initialized()) return;
    _isListening = true;
    G::ThirdParty()->Facebook.OnBeforeLoggedOut = {this, &SystemNotices::onBeforeLoggedOut};
    G::ThirdParty()->Google.OnBeforeLoggedOut = {this, &SystemNotices::onBeforeLoggedOut};
    UserManagerListener& accounts = G::User().Listener;
    accounts.OnBeforeUsePrevAccount = {this, &SystemNotices::OnBeforeUsePrevAccount};
    accounts.OnForceLogout = {this, &SystemNotices::OnForceLogout};
    accounts.OnAlreadyLoggedOn = {this, &SystemNotices::OnAlreadyLoggedOn};
}

void SystemNotices::onPurchase(IPurchasable& item, bool success, std::string) {
    // An item already bought or one without a currency gives no reason to send the player for more
    // money. Other failures are told as a lack of the item's currency; the error text is not used.
    if (success || item.Bought() || item.CurrencyType() == CurrencyType::None) return;
    G::Popup()->ShowNotEnoughCurrencyPopup(item.CurrencyType());
}

// The story tells of it at the end of the chapter, or home does when the player leaves before. Home may also
// have been quicker.
void SystemNotices::onLevelUp(int level) {
    // Reaching level 7 at home with no UIPopupLevelUp requested for 7 shows it here. With such a
    // request, or during a dialogue, nothing is added, so the level is not announced twice.
    bool isTold = G::Popup()->Queue().IsRequested("UIPopupLevelUp", {level});
    if (!isTold && G::UI()->currentStateMenu != StateMenu::playDialogue) G::Popup()->ShowLevelUp(level, {});
}

// Whoever is not told would play for hours and lose them.
Routine SystemNotices::WatchDisk() {
    // One round is one period of refusal: wait for it to begin, tell of it once, wait for it to
    // end. A disk that refuses for 30 seconds gives one popup, not 30, and a later refusal gives a
    // new one.
    while (true) {
        while (!Preferences::IsDiskRefusing()) co_await WaitReal(1_s);
        G::Popup()->AddPopup({.type = PopupType::Notification,
                              .sTitle = "No Room",
                              .sDescription = "Nothing can be saved on this device.",
                              .sOptionYES = "OK"});
        while (Preferences::IsDiskRefusing()) co_await WaitReal(1_s);
    }
}

// ---- The connection

void SystemNotices::onNetworkStateChanged(bool connected) {
    CDebug::LogNotice("[UIPopupManager].onNetworkStateChanged : ", connected);
    // Only the loss is told. When the connection returns, UIPopupConfirmation closes the notice by
    // itself. The callback starts a check that leads back here, so the notice returns for as long
    // as the device stays offline.
    if (!connected) G::Popup()->ShowNoInternetError({this, &SystemNotices::CheckConnectionSoon});
}

void SystemNotices::CheckConnectionSoon() {
    // Connected is read when the check runs, not when it is scheduled, so a connection regained
    // within the 5 seconds ends the cycle.
    Action check(this, [this] {
        if (!G::Network()->Connected) onNetworkStateChanged(false);
    });
    MainThread::Instance()->ExecuteAsync(check, 5_s);
}

// ---- The end of the game

void SystemNotices::onBeforeQuit(std::string reason, double, Action onSuccess) {
    // Who hammers on the back key asks again with every press.
    auto popup = G::Popup()->Popup<UIPopupConfirmation>();
    // Data() is emptied as soon as the popup starts to close, so only a question still open
    // counts. The comparison works in translated games too, as sDescription keeps the raw text
    // while the translation goes into a field of its own. Another reason is queued as a new
    // question.
    if (popup && popup->Data().type != PopupType::None && popup->Data().sDescription == reason) return;
    G::Popup()->AddPopup({.type = PopupType::Confirmation,
                          .sTitle = "UIPopupConfirmation_QuitGame_Title",
                          .sDescription = reason,
                          .sOptionYES = "UIPopupConfirmation_QuitGame_Yes",
                          .sOptionNO = "UIPopupConfirmation_QuitGame_No",
                          .callbackAccept = onSuccess});
}

// The player is informed, not asked: there is no option to refuse, and the back key accepts as
// well. Without a reason there is nothing to tell, and the restart goes on at once.
void SystemNotices::onBeforeRestart(std::string reason, double, Action onSuccess) {
    if (reason.empty()) return onSuccess();
    G::Popup()->AddPopup({.type = PopupType::Notification,
                          .sTitle = "UIPopupConfirmation_QuitGame_Title",
                          .sDescription = reason,
                          .sOptionYES = "UIPopupConfirmation_QuitGame_Yes",
                          .callbackAccept = onSuccess,
                          .backKey = PopupData::BackKey::Accepts});
}

void SystemNotices::onNeedUpdate() {
    CDebug::Log("[UIPopupManager].onNeedUpdate !!!");
    // Runs on acceptance. The link has to be opened before the application is told to quit.
    Action getUpdate = [] {
        const std::string& store = G::GameConfig().StoreUrl();
        CDebug::Log("[UIPopupManager].OpenURL : ", store);
        Device::OpenLink(store);
        G::ThirdParty()->Native.QuitApplication();
    };
    // One button, and a back key that does the same: both ways out lead to the store.
    G::Popup()->AddPopup({.Id = PopupID::NewAppVersionAvailable,
                          .type = PopupType::Notification,
                          .sTitle = "Version Update",
                          .sDescription = "Mirevale has been updated",
                          .sOptionYES = "OK",
                          .callbackAccept = getUpdate,
                          .backKey = PopupData::BackKey::Accepts});
}

// ---- Accounts

static void HideBusyIndicator() {
    // Needed where an account flow ends in this class: after a declined sign-out and after a
    // failed sign-in.
    G::EventQueue().CallEvent("OnProgressFinish");
}

void SystemNotices::onBeforeLoggedOut(std::string accountType, Action onSuccess) {
    // Passed as a LocalizedString because a key in sDescription could not carry the argument. With
    // "Google" as accountType, {0} becomes Google. The back key counts as No, so the account stays
    // connected.
    LocalizedString question("String-UI-Popup", "Are you sure want to disconnect from {0}?", {accountType});
    G::Popup()->AddPopup({.type = PopupType::Confirmation,
                          .sTitle = "Disconnect Account",
                          .sOptionYES = "UIPopupConfirmation_Yes",
                          .sOptionNO = "UIPopupConfirmation_No",
                          .localizedStringDescription = question,
                          .callbackAccept = onSuccess,
                          .callbackCancel = HideBusyIndicator,
                          .backKey = PopupData::BackKey::Cancels});
}

void SystemNotices::onFirebaseAuthFailed(std::string message, SocialAccountSave) {
    // The attempt is over whether or not the player has read the message yet, so this does not
    // wait for the button.
    HideBusyIndicator();
    G::Popup()->AddPopup({.type = PopupType::Notification,
                          .sTitle = "Authentication Failed",
                          .sDescription = message,
                          .sOptionYES = "OK"});
}

// Both answers matter to the caller: Yes runs onSuccess, No or the back key runs onCancel. If the
// owner of onSuccess goes while the question is open, the popup closes and neither runs.
void SystemNotices::OnBeforeUsePrevAccount(std::string message, Action onSuccess, Action onCancel) {
    G::Popup()->AddPopup({.type = PopupType::Confirmation,
                          .sTitle = "Use Previous Account",
                          .sDescription = message,
                          .sOptionYES = "UIPopupConfirmation_Yes",
                          .sOptionNO = "UIPopupConfirmation_No",
                          .callbackAccept = onSuccess,
                          .callbackCancel = onCancel,
                          .backKey = PopupData::BackKey::Cancels});
}

// Leaves no choice: the button and the back key both run onSuccess.
void SystemNotices::OnForceLogout(std::string message, Action onSuccess) {
    G::Popup()->AddPopup({.type = PopupType::Notification,
                          .sTitle = "Force Logout",
                          .sDescription = message,
                          .sOptionYES = "OK",
                          .callbackAccept = onSuccess,
                          .backKey = PopupData::BackKey::Accepts});
}

// Accepting means to stay here, and the logout hangs on the cancel side. That is why the back key
// accepts, unlike in the other account questions: it must not sign the player out.
void SystemNotices::OnAlreadyLoggedOn(std::string message, Action onSuccess, Action onCancel) {
    G::Popup()->AddPopup({.type = PopupType::Confirmation,
                          .sTitle = "Already logged in",
                          .sDescription = message,
                          .sOptionYES = "Stay",
                          .sOptionNO = "Logout",
                          .callbackAccept = onSuccess,
                          .callbackCancel = onCancel,
                          .backKey = PopupData::BackKey::Accepts});
}
