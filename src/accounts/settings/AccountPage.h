#pragma once

#include "core/engine/EventItem.h"
#include "platform/object/Component.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// What the account pages of both settings popups share: who plays, and the accounts that keep the game.
class AccountPage : public Component {
public:
    CLASS(AccountPage, Component)
    FIELDS(googleSignInBtn, fbLoginBtn, buttonGameCenter, buttonAppleID, googleBtnText, fbBtnText,
           textButtonGameCenter, textButtonAppleID, textUserID)

    void ClickGoogleSigninBtn();
    void ClickFBLoginBtn();

    Ref<Button> googleSignInBtn, fbLoginBtn, buttonGameCenter, buttonAppleID;
    Ref<Text> googleBtnText, fbBtnText, textButtonGameCenter, textButtonAppleID, textUserID;
};
