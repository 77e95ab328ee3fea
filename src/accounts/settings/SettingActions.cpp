/*
 * Holds the actions behind the buttons of both settings popups as free functions, so that they
 * behave alike in each. Links go through Open, which also reports them to the statistics;
 * questions go through Ask, which runs its action when the player accepts. Where two questions are
 * needed, the second one is the action of the first.
 */
#include "accounts/settings/SettingActions.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "backend/FirebaseManager.h"
#include "core/config/IGameConfig.h"
#include "core/engine/MainThread.h"
#include "core/util/FileUtil.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/app/Device.h"
#include "platform/data/Folders.h"
#include "saves/DataManager.h"
#include "saves/SaveDataManager.h"

// ---- Links

static void Open(const std::string& address, const char* event) {
    // Stands before both steps, so a blocked press neither opens the link nor counts in the
    // statistics.
    if (G::UI()->IsBlocked()) return;
    Device::OpenLink(address);
    // An empty event name opens the link without a report.
    if (*event) G::Tracking()->DoTrack(event);
}

void OpenTerms() {
    Open(G::GameConfig().TermsUrl(), "");
}

void OpenPrivacyPage() {
    Open(G::GameConfig().PrivacyUrl(), "PrivacyTapped");
}

void OpenMakersPage() {
    Open(G::GameConfig().HomePageUrl(), "AboutTapped");
}

void WriteToSupport() {
    // Subject and body are part of the address and must stay percent-escaped: %20 is a space, %0A
    // a line break.
    Open("mailto:" + G::GameConfig().SupportEmail() +
             "?subject=Issue%20reported%20from%20Mirevale"
             "&body=Hi%20support%20team.%0A%0AI've%20discovered%20an%20issue%20with%20the%20Mirevale%20app.",
         "ContactUsTapped");
}

// ---- The account

void CopyUserId() {
    if (!G::UI()->IsBlocked()) Device::CopyToClipboard(G::User().UserID());
}

static void Ask(const char* title, const char* message, Action onYes) {
    G::Popup()->AddPopup({.type = PopupType::Confirmation,
                          .sTitle = title,
                          .sDescription = message,
                          .sOptionYES = "TextYes",
                          .sOptionNO = "TextNo",
                          .callbackAccept = std::move(onYes)});
}

static void AskToLogOutForGood() {
    Ask("Logout", "PanelSettingAccount_LogoutDescription", {&G::User(), &UserManager::Logout});
}

// A guest's save is gone with the guest.
void AskToLogOut() {
    if (G::UI()->IsBlocked()) return;
    // A guest has to accept both questions before Logout runs; a no to either leaves the account
    // as it is.
    if (G::User().IsGuestUser())
        Ask("Logout", "UIPopupConfirmation_LogoutAsGuest", AskToLogOutForGood);
    else
        AskToLogOutForGood();
}

static void AskToDeleteForGood() {
    Ask("PanelSettingAccount_DeleteAccount", "PanelSettingAccount_DeleteAccountConfirmDescription",
        {&G::Firebase(), &FirebaseManager::DeleteAccount});
}

// A moment lies between the questions, so that a double tap does not answer both.
void AskToDeleteAccount() {
    Ask("PanelSettingAccount_DeleteAccount", "PanelSettingAccount_DeleteAccountDescription",
        [] { MainThread::Instance()->ExecuteAsync(AskToDeleteForGood, 0.5_s); });
}

// ---- The device

void ForgetEverything() {
    auto quit = [] {
        G::Save().Reset();  // what a sign-out leaves, too
        FileUtil::EmptyFolder(Folders::Persistent());
        G::ThirdParty()->Native.QuitApplication();
    };
    // The rest is handed to Reset as a callback, not called here, so the save and the files are
    // cleared and the game quits only when Reset calls it back.
    G::Data().Reset(quit);
}
