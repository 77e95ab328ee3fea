/*
 * Finds the link that goes out with what the player shares, among the accounts in the save.
 * Accounts without one are passed over, and the result is empty when none has a link.
 */
#include "accounts/UserManager.h"
#include "core/data/DataManager.h"
#include "core/engine/G.h"
#include "core/records/save/UserData.h"

// That of the affiliate service, else the latest one.
std::string UserManager::ReferralLink() const {
    std::string link;
    for (const auto& account : G::Data().UserData->User.Accounts) {
        if (account->ReferralLink.empty()) continue;
        link = account->ReferralLink;
        if (account->AccountType == EnumName(SocialAccountType::Tapfiliate)) break;
    }
    return link;
}
