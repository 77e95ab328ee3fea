// The accounts that are linked to the player, as the server keeps them.

#include "accounts/UserManager.h"
#include "backend/records/AffiliateRequests.h"

std::shared_ptr<AccountSave> UserManager::GetAccount(SocialAccountType) const {
    return nullptr;
}

void UserManager::RegisterAffiliate(const std::string&, const std::string&, const std::string&,
                                    OnAffiliateAnswered) {}
void UserManager::LoginAffiliate(const std::string&, OnAffiliateAnswered) {}

// That of the affiliate service, else the latest one.
std::string UserManager::ReferralLink() const {
    std::string link;
    for (const std::shared_ptr<AccountSave>& account : Save().Accounts) {
        if (account->ReferralLink.empty()) continue;
        link = account->ReferralLink;
        if (account->AccountType == EnumName(SocialAccountType::Tapfiliate)) break;
    }
    return link;
}

void UserManager::FetchAffiliateData(Action onFinished) {
    auto left = std::make_shared<int>(1);
    auto onFetched = [=] {
        if (--*left == 0) onFinished();
    };
    for (const std::shared_ptr<AccountSave>& account : Save().Accounts) {
        if (account->AccountType != EnumName(SocialAccountType::Tapfiliate) || account->Email.empty())
            continue;
        ++*left;
        AffiliateDataRequest request;
        request.Email = account->Email;
        auto onReply = [=, this](const APIResponse<AffiliateDataResponse>& reply) {
            if (reply.ResponseCode != 0) Log("[Affiliate].Failed to get AffiliateId : ", reply.ResponseDesc);
            bool isKnown = reply.ResponseCode == 0;
            account->AffiliateId = isKnown ? reply.MessageBody.id : "";
            account->ReferralLink = isKnown ? reply.MessageBody.referral_link.link : "";
            onFetched();
        };
        APITools::InvokeAPIAsync<AffiliateDataResponse>(request, {this, onReply});
    }
    onFetched();
}

// The server keeps the linked accounts of each user.
void UserManager::MoveAccountRows() {
    if (formerUserId.empty()) return;
    UpdateUserIdRequest request;
    request.Table = "Accounts";
    request.Data.UserId = UserID();
    request.Query.UserId = std::exchange(formerUserId, "");
    auto onReply = [this](const APIResponse<Table<AccountSave>>& reply) {
        if (reply.ResponseCode != 0)
            Log("Failed to update : ", reply.ResponseDesc);
        else if (!reply.MessageBody.empty())
            Save().Accounts = reply.MessageBody;
    };
    APITools::InvokeAPIAsync<Table<AccountSave>>(request, {this, onReply});
}
