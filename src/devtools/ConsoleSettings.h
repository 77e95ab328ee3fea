#pragma once

#include "platform/assets/Asset.h"

// Whom the developers' console writes to, and whom it tries things with:
// content/data/Config/ConsoleSettings.json.
class ConsoleSettings : public DataAsset {
public:
    CLASS(ConsoleSettings, DataAsset)
    FIELDS(DeveloperEmail, MailServer, MailUser, AffiliateLoginEmail, AffiliateRegisterEmail, ReferrerSource)

    static const ConsoleSettings& Instance();

    std::string DeveloperEmail;
    std::string MailServer, MailUser;  // the password is in the environment: GAME_MAIL_PASSWORD
    std::string AffiliateLoginEmail, AffiliateRegisterEmail;
    std::string ReferrerSource;  // of an installation that somebody recommended
};
