#include "accounts/ThirdPartyGo.h"

REGISTER_CLASS(ThirdPartyGo)

void ThirdPartyGo::OnReferrerReceived(std::string) {}

void ThirdPartyGo::OnTokenReceived(std::string) {}
