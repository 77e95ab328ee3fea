#pragma once

#include "backend/APITools.h"
#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"
#include "platform/ui/InputField.h"

struct AccountSave;

// Brings others to the game: by inviting friends on Facebook, or as an affiliate, with a link of one's own.
// Back leads from page to page, and out of the first one.
class UIPopupInviteAffiliate : public UIPopup {
public:
    CLASS(UIPopupInviteAffiliate, UIPopup)
    FIELDS(invitePage, inviteDesc, inviteButton, affiliateButton, affiliatePage, affiliateCloseButton,
           frontPage, loginRegisterPage, registerButton, loginButton, registrationPage, firstNameInput,
           lastNameInput, emailInput, proceedButton, mailSentPage, mailSentButton, infoPage, linkText,
           shareButton, goToButton, loadingPanel, buttonClose)

    void Show() override;
    bool ShowFinish() override;
    void Hide() override;  // one page back
    void Close() { UIPopup::Hide(); }

    void OnClickInvite();
    void OnClickAffiliate();  // also brings the page up to date
    void OnClickRegister();
    void OnClickProceed();
    void OnClickLogin();
    void OnClickShare();
    void OnClickGoTo();
    void OnRegistrationCompleted(bool success, const APIResult& response);

    // ---- The first page
    Ref<SceneObject> invitePage;
    Ref<Text> inviteDesc;
    Ref<Button> inviteButton, affiliateButton;

    // ---- The affiliates' page, with pages of its own
    Ref<SceneObject> affiliatePage;
    Ref<Button> affiliateCloseButton;

    Ref<SceneObject> frontPage, loginRegisterPage;  // what it is about, and the way in
    Ref<Button> registerButton, loginButton;        // one of them is shown

    Ref<SceneObject> registrationPage;  // below what it is about
    Ref<InputField> firstNameInput, lastNameInput, emailInput;
    Ref<Button> proceedButton;

    Ref<SceneObject> mailSentPage;
    Ref<Button> mailSentButton;

    Ref<SceneObject> infoPage;  // for those who have an account
    Ref<Text> linkText;
    Ref<Button> shareButton, goToButton;

    Ref<CanvasGroup> loadingPanel;  // over everything, while others are asked
    Ref<Button> buttonClose;        // out of all pages

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Bind(Button* button, void (UIPopupInviteAffiliate::*handler)());
    void ShowLoading();
    void HideLoading();
    void OnAccountConnected(bool success, const AccountSave& account);
    void OnAccountDisconnected(const AccountSave& account);

    Tween loadingFade;
};
