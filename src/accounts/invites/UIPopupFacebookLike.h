#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"

// Asks the player to have a look at the game's page on Facebook.
class UIPopupFacebookLike : public UIPopup {
public:
    CLASS(UIPopupFacebookLike, UIPopup)
    FIELDS(goToButton)

    void OnClickGoTo();

    Ref<Button> goToButton;

protected:
    void Awake() override;
};
