#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// Offers a guest to sign in, so that the game is never lost. Who stays a guest is not asked again.
class UIPopupLogin : public UIPopup {
public:
    CLASS(UIPopupLogin, UIPopup)
    FIELDS(buttonLoginGuest, buttonLoginFacebook, buttonLoginGooglePlay, buttonLoginGamecenter,
           buttonLoginApple, textVersion)

    void Show() override;  // nothing for who has an account, or is just signing in
    void HideLoginPanel();

    Ref<Button> buttonLoginGuest, buttonLoginFacebook, buttonLoginGooglePlay;
    Ref<Button> buttonLoginGamecenter, buttonLoginApple;  // hidden
    Ref<Text> textVersion;

protected:
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void AskToStayGuest();
    void StayGuest();
    void SignIn(const char* funnelEvent, const Action& login);
    void OnAuthCompleted(bool success);
    void OnLoggedOut();
};
