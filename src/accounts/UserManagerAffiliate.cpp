// The player's account at the affiliate service.

#include "accounts/UserManager.h"
#include "backend/records/AffiliateRequests.h"
#include "core/engine/EventQueueEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/text/Utf8.h"

using enum SocialAccountType;

// That of the affiliate service, else the latest one.
std::string UserManager::ReferralLink() const {
    // With links on a Google row, a Tapfiliate row and a Facebook row, in that order, the loop
    // stops at the second and gives its link. Without a Tapfiliate link, each later row overwrites
    // the earlier one, so the last link in the list wins. Empty links are skipped and cannot erase
    // one already found.
    std::string link;
    for (const std::shared_ptr<AccountSave>& account : Save().Accounts) {
        if (account->ReferralLink.empty()) continue;
        link = account->ReferralLink;
        if (Utf8::EqualsIgnoreCase(account->AccountType, EnumName(Tapfiliate))) break;
    }
    return link;
}

// The game's server passes on what the affiliate service says; without an ID that is no account.
template <class Data>
static APIResult Check(const APIResponse<Data>& response) {
    // Copies only the status part of the response. Callers must test this result and not the
    // response, since a reply that succeeded without an ID is turned into a failure here.
    APIResult result = response;
    if (!result.Succeeded() || !response.MessageBody.id.empty()) return result;
    result.ResponseCode = APIResult::Unreadable;
    result.ResponseDesc = "The affiliate service gave no account";
    return result;
}

void UserManager::FetchAffiliateData(Action onFinished) {
    // Counts the open requests, plus one for the loop itself. With two affiliate rows it rises to
    // 3, the call after the loop makes it 2, and the second response brings it to 0. With no such
    // row that last call ends it at once, so onFinished runs exactly when nothing is left to wait
    // for. It is shared because the responses outlive this method.
    auto left = std::make_shared<int>(1);
    auto onFetched = [=] {
        if (--*left == 0) onFinished();
    };
    for (const std::shared_ptr<AccountSave>& account : Save().Accounts) {
        if (!Utf8::EqualsIgnoreCase(account->AccountType, EnumName(Tapfiliate)) || account->Email.empty()) {
            Log("Not tapfiliate account : ", *account);
            continue;
        }
        ++*left;
        AffiliateDataRequest request;
        request.Email = account->Email;
        // The capture copies the shared pointer, so the row stays valid even if the list of
        // accounts is replaced before the response.
        auto onResponse = [=, this](const APIResponse<AffiliateDataResponse>& response) {
            APIResult result = Check(response);
            bool isKnown = result.Succeeded();
            if (!isKnown) Log("[Affiliate].Failed to get AffiliateId : ", result.ResponseDesc);
            // A failed request clears the former ID and link too, and still counts as fetched, so
            // a link that waits in ConnectOnServer can end.
            account->AffiliateId = isKnown ? response.MessageBody.id : "";
            account->ReferralLink = isKnown ? response.MessageBody.referral_link.link : "";
            onFetched();
        };
        APITools::InvokeAPIAsync<AffiliateDataResponse>(request, {this, onResponse});
    }
    onFetched();
}

void UserManager::RegisterAffiliate(const std::string& firstName, const std::string& lastName,
                                    const std::string& email, OnAffiliateResponse onCompleted) {
    RegisterAffiliateRequest request;
    request.UserId = UserID();
    request.FirstName = firstName;
    request.LastName = lastName;
    request.Email = email;
    auto onResponse = [=, this](const APIResponse<RegisterAffiliateResponse>& response) {
        APIResult result = Check(response);
        if (result.Succeeded()) {
            LinkAffiliate(response.MessageBody);
        } else {
            Log("RegisterAffiliate failed !!!");
            G::EventQueue().CallEvent(TAPFILIATE_ERROR_EVENT, {result.ResponseDesc, result.ResponseDetail});
        }
        // Runs after LinkAffiliate has only queued its event: the game's server has not been told
        // of the account yet.
        onCompleted(result.Succeeded(), result);
    };
    APITools::InvokeAPIAsync<RegisterAffiliateResponse>(request, {this, onResponse});
}

void UserManager::LoginAffiliate(const std::string& email, OnAffiliateResponse onCompleted) {
    AffiliateDataRequest request;
    request.Email = email;
    auto onResponse = [=, this](const APIResponse<AffiliateDataResponse>& response) {
        APIResult result = Check(response);
        // A failure raises no error event, unlike in RegisterAffiliate, as FindAffiliate comes
        // through here with addresses that may well be unknown.
        if (result.Succeeded())
            LinkAffiliate(response.MessageBody);
        else
            Log("Failed to LoginAffiliate : ", result.ResponseDesc);
        onCompleted(result.Succeeded(), result);
    };
    APITools::InvokeAPIAsync<AffiliateDataResponse>(request, {this, onResponse});
}

void UserManager::LinkAffiliate(const AffiliateData& affiliate) {
    std::shared_ptr<SocialAccountSave> account = G::Player().GetAccountSave(Tapfiliate, false);
    // The ID has to be set before FindAffiliate runs again, which takes an ID as the sign that the
    // search is over.
    account->AccountId = affiliate.id;
    account->DisplayName = affiliate.firstname + " " + affiliate.lastname;
    account->Email = affiliate.email;
    // OnQueueEvent hands this copy to Link, which saves to the cloud first and then goes straight
    // to ConnectOnServer, as the sign-in service has no part in this account.
    G::EventQueue().CallEvent(TAPFILIATE_LOGGEDON_EVENT, {*account}, false);
}

// Who is an affiliate may have registered with the address of any linked account.
void UserManager::FindAffiliate(size_t firstAccount) {
    // FinishLink starts this at 0 after each successful link, also after that of the affiliate
    // account, where the ID ends it here.
    std::shared_ptr<SocialAccountSave> affiliate = G::Player().GetAccountSave(Tapfiliate, true);
    if (!affiliate || affiliate->Email.empty() || !affiliate->AccountId.empty()) return;
    const Table<AccountSave>& accounts = Save().Accounts;
    for (size_t i = firstAccount; i < accounts.size(); ++i) {
        std::string email = accounts[i]->Email;
        if (email.empty()) continue;
        auto onCompleted = [=, this](bool success, const APIResult&) {
            if (success) return;
            Log("Failed to login tapfiliate using '", email, "' !!!");
            FindAffiliate(i + 1);
        };
        // One request at a time: the loop ends here and the response carries on. With the
        // addresses "", "a" and "b", the first is skipped, "a" is tried at index 1, and its
        // failure calls FindAffiliate(2), which tries "b".
        return LoginAffiliate(email, {this, onCompleted});
    }
}
