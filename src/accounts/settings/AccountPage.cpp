#include "accounts/settings/AccountPage.h"

REGISTER_CLASS(AccountPage)

void AccountPage::ClickGoogleSigninBtn() {}
void AccountPage::ClickFBLoginBtn() {}
