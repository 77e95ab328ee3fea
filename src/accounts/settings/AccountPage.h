#pragma once

#include "core/records/save/PlayerSaves.h"
#include "platform/object/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

struct EventItem;

// What the account pages of both settings popups share: who plays, and the accounts that keep the save.
// The busy indicator shows from a press on; UserManager and the networks' managers end it.
class AccountPage : public Component {
public:
    CLASS(AccountPage, Component)
    FIELDS(googleSignInBtn, fbLoginBtn, buttonGameCenter, buttonAppleID, googleBtnText, fbBtnText, textUserID)

    void ClickGoogleSigninBtn();
    void ClickFBLoginBtn();
    void PressedButtonGameCenter();
    void PressedButtonAppleID();

    Ref<Button> googleSignInBtn, fbLoginBtn;
    Ref<Button> buttonGameCenter, buttonAppleID;  // for phones that have them; hidden
    Ref<Text> googleBtnText, fbBtnText, textUserID;

protected:
    void Awake() override;
    void OnDestroy() override;
    void OnEnable() override;
    void Start() override;
    virtual void ShowFacebook(bool isLinked);
    void ShowGoogle(bool isLinked);

private:
    void ShowPlayer();
    void OnAccountConnected(bool success, AccountSave account);
    void OnQueueEvent(EventItem& item);
};
