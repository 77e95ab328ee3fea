#pragma once

#include "accounts/settings/AccountPage.h"

// The account page of the older settings.
class PanelSettingAccount : public AccountPage {
public:
    CLASS(PanelSettingAccount, AccountPage)
    FIELDS(buttonLogout)

    Ref<Button> buttonLogout;

protected:
    void Start() override;
    void ShowFacebook(bool isLinked) override;
};
