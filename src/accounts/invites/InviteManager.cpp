/*
 * Sends invitations through the game's server and collects the rewards that the server owes for
 * them. Each request carries the present user's ID and an account type, and its outcome is
 * announced by an event, whether it worked or not. For rewards, the player's save holds a counter
 * per account type. It goes to the server with the request and is compared again when the response
 * arrives, so that a late or repeated response pays nothing twice.
 */
#include "accounts/invites/InviteManager.h"

#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "core/util/ResourcePaths.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "platform/text/ParseNumber.h"
#include "saves/DataManager.h"

REGISTER_CLASS(InviteManager)

InviteManager& G::Invite() {
    return InviteManager::Instance();
}

Engines InviteManager::Dependencies() {
    return {&G::Player()};
}

int InviteManager::RewardCounter() const {
    // Read from the game's database at each call, so the database must be there before anybody
    // asks.
    return G::GameDB().DB->Invite.RewardCounter;
}
RewardType InviteManager::RewardType() const {
    return G::GameDB().DB->Invite.RewardType;
}
double InviteManager::RewardValue() const {
    return G::GameDB().DB->Invite.RewardValue;
}

template <class TRequest>
static TRequest RequestFor(SocialAccountType type) {
    TRequest request;
    // Fixes the user at the time of sending; MayReceive later compares this ID with whoever is
    // signed in by then.
    request.UserId = G::User().UserID();
    request.AccountType = EnumName(type);
    return request;
}

void InviteManager::Invite(SocialAccountType type, std::vector<std::string> accountIdList) {
    Log("Invite : ", type, ", ", WriteJson(accountIdList));
    auto request = RequestFor<InviteRequest>(type);
    request.AccountIdList = std::move(accountIdList);
    auto onResponse = [=, this](const APIResponse<std::shared_ptr<InviteResponse>>& response) {
        // A response without a body counts as a failure too, because the body is dereferenced
        // below.
        bool success = response.Succeeded() && response.MessageBody;
        if (!success) {
            // The row is looked up only now, since the save may have been replaced while the
            // request was under way. Without a row the invitation still counts as sent, and just
            // the InviteData is not kept.
            Log.Error("Failed to invite : ", response.ResponseDetail);
        } else if (std::shared_ptr<AccountSave> account = G::User().GetAccount(type)) {
            account->InviteData = response.MessageBody->InviteData;
            Log("Account invited ... : ", account->AccountId);
        }
        OnInvite(success, response.ResponseDetail, success ? *response.MessageBody : InviteResponse());
    };
    APITools::InvokeAPIAsync<std::shared_ptr<InviteResponse>>(request, {this, onResponse});
}

// ---- The reward: the server decides what is owed, and tells it until the player's save counts it

void InviteManager::UpdateEngine() {
    if (G::User().IsLoggedOn()) FetchReward(SocialAccountType::Facebook);
}

// Null when nothing is owed, or something that only newer versions of the game know.
static std::shared_ptr<Reward> RewardFrom(const FetchRewardResponse& owed) {
    // A number that has no name in this enum is not found. None and Last do have names, so they
    // need the check of their own below.
    bool isKnown = EnumOf<::RewardType>().Find(EnumName(owed.RewardType)).has_value();
    if (!isKnown || owed.RewardType == RewardType::None || owed.RewardType == RewardType::Last)
        return nullptr;
    return RewardFactory::CreateGift(owed.RewardType, owed.RewardValue);
}

static std::string CounterOf(const std::string& accountType) {
    // For example "InviteRewards/Facebook". The key is stored in players' saves: under another
    // one, their count would begin at 0 again.
    return "InviteRewards/" + accountType;
}

static int CountReceived(const std::string& accountType) {
    // Text that is not a number counts as 0.
    return ParseInt(G::Data().UserData->GetKeyValue(CounterOf(accountType))->value).value_or(0);
}

// Not in a save that another one is about to replace, or has replaced.
static bool MayReceive(const FetchRewardRequest& request) {
    // Suppose two requests leave with Received at 3. The first response pays and raises the
    // counter to 4; the second still says 3 and is turned down. A response for a user who has
    // since changed is turned down as well.
    return request.UserId == G::User().UserID() && G::Data().KeepsChanges() &&
           request.Received == CountReceived(request.AccountType);
}

void InviteManager::FetchReward(SocialAccountType type) {
    Log("FetchReward : ", type);
    auto request = RequestFor<FetchRewardRequest>(type);
    request.Platform = ResourcePaths::GetPlatformName();
    request.Received = CountReceived(request.AccountType);
    auto onResponse = [=, this](const APIResponse<std::shared_ptr<FetchRewardResponse>>& response) {
        bool success = response.Succeeded() && response.MessageBody;
        if (!success) Log.Error("FetchReward failed : ", response.ResponseDetail);
        std::shared_ptr<Reward> reward =
            success && MayReceive(request) ? RewardFrom(*response.MessageBody) : nullptr;
        if (reward) {
            Log("FetchReward : ", *reward);
            // Giving and counting belong together in this one step. Without the count, the next
            // request would report the old number and the same reward could be paid again.
            reward->FetchReward();
            G::Data().UserData->SetKeyValue(CounterOf(request.AccountType), "+1");
        }
        // Success with a null reward is an ordinary outcome: nothing is owed, its type is unknown
        // here, or MayReceive said no. Listeners have to check the pointer.
        OnFetchReward(success, response.ResponseDetail, reward);
    };
    APITools::InvokeAPIAsync<std::shared_ptr<FetchRewardResponse>>(request, {this, onResponse});
}

void InviteManager::ResetInvite(SocialAccountType type) {
    Log("ResetInvite : ", type);
    // Changes nothing in the player's save: the reward counter and the InviteData of the account
    // stay as they are.
    auto onResponse = [this](const APIResponse<void>& response) {
        bool success = response.Succeeded();
        if (success)
            Log("ResetInvite success ...");
        else
            Log.Error("ResetInvite failed : ", response.ResponseDetail);
        OnResetInvite(success, response.ResponseDetail);
    };
    APITools::InvokeAPIAsync<void>(RequestFor<ResetInviteRequest>(type), {this, onResponse});
}
