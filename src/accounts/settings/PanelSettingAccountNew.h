#pragma once

#include "accounts/settings/AccountPage.h"

// The account page of the settings.
class PanelSettingAccountNew : public AccountPage {
public:
    CLASS(PanelSettingAccountNew, AccountPage)
    FIELDS(buttonCopy)

    Ref<Button> buttonCopy;

protected:
    void Start() override;
};
