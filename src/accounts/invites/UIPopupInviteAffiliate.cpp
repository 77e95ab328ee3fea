/*
 * Runs a popup of nested pages: the first one invites Facebook friends, the affiliate page holds
 * the front, registration, mail and info pages. OnClickAffiliate is the hub: it reads the saved
 * Tapfiliate account and the referral link and sets every inner page from them, so back steps and
 * account events call it to refresh. Handlers attached through Bind run only while the popup
 * accepts input. Account and Facebook events are followed from OnEnable to OnDisable, and the
 * Facebook ones take down the loading panel.
 */
#include "accounts/invites/UIPopupInviteAffiliate.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "accounts/invites/ContactValidation.h"
#include "accounts/invites/InviteManager.h"
#include "core/config/OnlineConfig.h"
#include "core/engine/CDebug.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/app/Device.h"
#include "platform/base/Trim.h"
#include "ui/framework/UIAnimation.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupInviteAffiliate)

static bool IsTapfiliate(const AccountSave& account) {
    // The save holds the account type as text, so it is compared with the name of the enum value.
    return account.AccountType == EnumName(SocialAccountType::Tapfiliate);
}

static void ShowNotice(const std::string& title, const std::string& text, const std::string& button) {
    G::Popup()->AddPopup(
        {.type = PopupType::Notification, .sTitle = title, .sDescription = text, .sOptionYES = button});
}

void UIPopupInviteAffiliate::Awake() {
    Super::Awake();
    Bind(inviteButton, &UIPopupInviteAffiliate::OnClickInvite);
    Bind(affiliateButton, &UIPopupInviteAffiliate::OnClickAffiliate);
    Bind(registerButton, &UIPopupInviteAffiliate::OnClickRegister);
    Bind(loginButton, &UIPopupInviteAffiliate::OnClickLogin);
    Bind(proceedButton, &UIPopupInviteAffiliate::OnClickProceed);
    Bind(shareButton, &UIPopupInviteAffiliate::OnClickShare);
    Bind(goToButton, &UIPopupInviteAffiliate::OnClickGoTo);
    Bind(buttonClose, &UIPopupInviteAffiliate::Close);
    // Both go through Hide, which works out the step back from the page that is open; buttonClose
    // leaves the popup from anywhere.
    for (Button* back : {affiliateCloseButton.Get(), mailSentButton.Get()})
        Bind(back, &UIPopupInviteAffiliate::Hide);
}

void UIPopupInviteAffiliate::Bind(Button* button, void (UIPopupInviteAffiliate::*handler)()) {
    // The lambda carries the member pointer, so one check of AcceptsInput covers each button bound
    // here and the handlers need none of their own.
    auto onClick = [this, handler] {
        if (AcceptsInput()) (this->*handler)();
    };
    button->OnClick += {this, onClick};
}

void UIPopupInviteAffiliate::OnEnable() {
    Super::OnEnable();
    G::User().OnAccountConnected += {this, &UIPopupInviteAffiliate::OnAccountConnected};
    G::User().OnAccountDisconnected += {this, &UIPopupInviteAffiliate::OnAccountDisconnected};
    // Without the third-party engine only the account events are followed, and these must
    // therefore be attached before this return.
    if (!G::ThirdParty()) return;
    G::ThirdParty()->Facebook.OnInviteFinished += {this, &UIPopupInviteAffiliate::HideLoading};
    G::ThirdParty()->Facebook.OnCancelled += {this, &UIPopupInviteAffiliate::HideLoading};
}

void UIPopupInviteAffiliate::OnDisable() {
    G::User().OnAccountConnected -= {this, &UIPopupInviteAffiliate::OnAccountConnected};
    G::User().OnAccountDisconnected -= {this, &UIPopupInviteAffiliate::OnAccountDisconnected};
    // The engine is looked up again rather than remembered from OnEnable, as the base call below
    // has to be reached with or without it.
    if (G::ThirdParty()) {
        G::ThirdParty()->Facebook.OnInviteFinished -= {this, &UIPopupInviteAffiliate::HideLoading};
        G::ThirdParty()->Facebook.OnCancelled -= {this, &UIPopupInviteAffiliate::HideLoading};
    }
    Super::OnDisable();
}

void UIPopupInviteAffiliate::Show() {
    // The popup opens on the first page wherever it was left. The inner affiliate pages keep their
    // state until OnClickAffiliate sets them anew.
    invitePage->SetActive(true);
    affiliatePage->SetActive(false);
    // A fade may be left over from the last time, so it is stopped before the panel is hidden at
    // once.
    loadingFade.Kill();
    loadingPanel->object->SetActive(false);

    double reward = G::Invite().RewardValue();
    // The flag is true only above 1: a reward of 1 passes false, 1.5 or 2 pass true.
    std::string vivuziv = G::Localization().GetCurrencyNameLocalized(CurrencyType::Vivuziv, reward > 1);
    G::TableLocalization()->SetStringFormat(
        inviteDesc, {"String-UI-Popup", "UIPopupInviteAffiliate_InviteDesc", {reward, vivuziv}});
    UIPopup::Show();
}

bool UIPopupInviteAffiliate::ShowFinish() {
    if (!UIPopup::ShowFinish()) return false;
    // Set only once the base class reports that showing has finished; if it refuses, the colour
    // stays as it is.
    layerOpacity->color = Color::Black;
    return true;
}

void UIPopupInviteAffiliate::Hide() {
    // The affiliate page is tested first, because an inner page may still be marked active after
    // Show went back to the first page. From registration or the mail page the way leads to the
    // affiliate front or info page, from there to the first page, and from that one out.
    if (!affiliatePage->IsActive()) return Close();
    if (!AcceptsInput()) return;
    if (registrationPage->IsActive() || mailSentPage->IsActive()) return OnClickAffiliate();
    invitePage->SetActive(true);
    affiliatePage->SetActive(false);
}

// ---- Friends

void UIPopupInviteAffiliate::OnClickInvite() {
    // The panel goes up before Facebook is asked, so that OnInviteFinished or OnCancelled finds it
    // there to take down.
    ShowLoading();
    G::Tracking()->DoTrack("InviteFriendsTapped");
    G::ThirdParty()->Facebook.Invite();
}

void UIPopupInviteAffiliate::ShowLoading() {
    // A fade-out still under way would hide the panel at its end, so it is stopped before the
    // panel is shown again.
    loadingFade.Kill();
    loadingPanel->object->SetActive(true);
    // In real time: the game stands still while the network's own screens cover it.
    loadingFade = UIAnimation::FadeIn(loadingPanel).SetRealTime();
}

void UIPopupInviteAffiliate::HideLoading() {
    loadingFade.Kill();
    // The panel is deactivated only when the fade is over; doing it earlier would cut the fade
    // off.
    auto hide = [this] { loadingPanel->object->SetActive(false); };
    loadingFade = UIAnimation::FadeOutRelative(loadingPanel, {this, hide}).SetRealTime();
}

// ---- Affiliates

void UIPopupInviteAffiliate::OnClickAffiliate() {
    CDebug::Log("OnClickAffiliate, UI.IsBlocked : ", G::UI()->IsBlocked());
    auto account = G::Player().GetAccountSave(SocialAccountType::Tapfiliate, true);
    CDebug::Log("OnClickAffiliate : ", account ? account->AccountId : "");
    // No save entry and an entry with an empty id both count as not being an affiliate.
    bool isAffiliate = account && !account->AccountId.empty();
    std::string link = G::User().ReferralLink();  // a moment later than a new account
    TableLocalizationManager::SetPlainText(linkText, link);
    // With an account but no link yet, the info page shows with sharing locked; a later call of
    // this method unlocks it.
    shareButton->interactable = !link.empty();

    invitePage->SetActive(false);
    affiliatePage->SetActive(true);
    // Info and front page exclude each other. The three pages below are reset as well, so this
    // method may be called from any page.
    infoPage->SetActive(isAffiliate);
    frontPage->SetActive(!isAffiliate);
    loginRegisterPage->SetActive(true);
    registrationPage->SetActive(false);
    mailSentPage->SetActive(false);

    // Guests would lose their affiliate account with the device.
    bool hasAccount = !G::User().Save().Accounts.empty();
    registerButton->object->SetActive(hasAccount);
    loginButton->object->SetActive(!hasAccount);
    G::Tracking()->DoTrack("AffiliateProgramTapped");
}

void UIPopupInviteAffiliate::OnClickLogin() {
    // The account page is requested before this popup goes. Close is used because Hide would only
    // step back to the first page.
    G::Popup()->ShowAccountPage();
    Close();
}

void UIPopupInviteAffiliate::OnClickRegister() {
    // Fields are emptied on entering the page only, so what was typed survives a failed check or a
    // refused registration.
    for (InputField* input : {firstNameInput.Get(), lastNameInput.Get(), emailInput.Get()})
        input->SetText("");
    loginRegisterPage->SetActive(false);
    registrationPage->SetActive(true);
    G::Tracking()->DoTrack("AffiliateProgramRegisterTapped");
}

void UIPopupInviteAffiliate::OnClickProceed() {
    // Surrounding blanks are dropped before checking and sending: " Ann " is checked and
    // registered as "Ann".
    auto entered = [](InputField* input) { return std::string(Trim(input->GetText())); };
    std::string firstName = entered(firstNameInput), lastName = entered(lastNameInput),
                email = entered(emailInput);

    std::string errors;
    // Errors are gathered instead of stopping at the first. A bad first name and a bad email with
    // a good last name give two lines with one line break between them; no errors leave the string
    // empty, which lets the registration go on.
    auto check = [&](bool isValid, const char* error) {
        if (isValid) return;
        if (!errors.empty()) errors += "\n";
        errors += G::TableLocalization()->GetLocalizedString(error);
    };
    check(IsNameOfPerson(firstName), "UIPopupInviteAffiliate_RegisterationPage_FirstNameError");
    check(IsNameOfPerson(lastName), "UIPopupInviteAffiliate_RegisterationPage_LastNameError");
    check(IsEmailAddress(email), "UIPopupInviteAffiliate_RegisterationPage_EmailError");
    if (!errors.empty())
        return ShowNotice("UIPopupInviteAffiliate_RegisterationPage_ErrorTitle", errors,
                          "UIPopupInviteAffiliate_RegisterationPage_ErrorConfirmationButton");

    proceedButton->interactable = false;  // until the response: a second time would be refused
    G::User().RegisterAffiliate(firstName, lastName, email,
                                {this, &UIPopupInviteAffiliate::OnRegistrationCompleted});
}

void UIPopupInviteAffiliate::OnRegistrationCompleted(bool success, const APIResult& response) {
    // Unlocked before the outcome is looked at, so that a failure leaves the page ready for
    // another try.
    proceedButton->interactable = true;
    CDebug::Log("OnRegistrationCompleted : ", success, ", ", response.ResponseCode, " ",
                response.ResponseDesc);
    // The server's own description is the text of the notice, and the registration page stays open
    // behind it.
    if (!success)
        return ShowNotice("UIPopupInviteAffiliate_RegistrationFailedPopup_Title", response.ResponseDesc,
                          "UIPopupInviteAffiliate_RegistrationFailedPopup_ConfirmButton");
    // The mail page takes the place of both the front and the registration page. While it is
    // active, OnAccountConnected leaves the pages alone.
    mailSentPage->SetActive(true);
    frontPage->SetActive(false);
    registrationPage->SetActive(false);
}

// An account comes about a second after its registration: the page that tells of the mail stays until it was
// read.
void UIPopupInviteAffiliate::OnAccountConnected(bool success, const AccountSave& account) {
    bool isTapfiliate = IsTapfiliate(account);
    CDebug::Log("onAccountConnected : ", success, ", accType : ", account.AccountType,
                ", isTapfiliate : ", isTapfiliate, ", ", account.AccountId);
    // OnClickAffiliate opens the affiliate page, so without the test for that page a new account
    // would pull the player away from the first one.
    if (success && isTapfiliate && affiliatePage->IsActive() && !mailSentPage->IsActive()) OnClickAffiliate();
}

void UIPopupInviteAffiliate::OnAccountDisconnected(const AccountSave& account) {
    bool isTapfiliate = IsTapfiliate(account);
    CDebug::Log("onAccountDisconnected : accType : ", account.AccountType, ", isTapfiliate : ", isTapfiliate,
                ", ", account.AccountId);
    // Unlike on connecting, the mail page is no exception here: losing the account brings back the
    // front page at once.
    if (isTapfiliate && affiliatePage->IsActive()) OnClickAffiliate();
}

void UIPopupInviteAffiliate::OnClickShare() {
    // Shares the text as displayed, which OnClickAffiliate filled with the link; it keeps the
    // button locked while that is empty.
    G::ThirdParty()->ShareSocial.ShareTextOnly("InviteAffiliate", linkText->GetText());
}

void UIPopupInviteAffiliate::OnClickGoTo() {
    // The address comes from the online config; as long as there is none, a press does nothing.
    if (const OnlineConfig* config = G::OnlineConfig()) Device::OpenLink(config->TapfiliateURL());
}
