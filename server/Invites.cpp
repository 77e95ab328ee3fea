// Friends whom players invited over a social network, and what the players get for it.

#include <algorithm>
#include <set>

#include "Backend.h"
#include "Limits.h"
#include "Routes.h"
#include "backend/records/InviteRequests.h"
#include "core/records/db/GameDB.h"

namespace {

const std::string kind = "invites";

// Of one user over one network.
struct Invites {
    std::vector<std::string> Friends;  // their accounts
    int Counted = 0;                   // of those who play: so many have been rewarded
    int Rewards = 0;                   // given for them
    FIELDS(Friends, Counted, Rewards)
};

template <class Request>
std::string NameOf(const Request& request) {
    if (!ParseEnumExactly<SocialAccountType>(request.AccountType))
        throw ApiError(APIResult::BadRequest, "there is no such network");
    return request.AccountType + "/" + request.UserId;
}

int CountPlaying(Backend& backend, const std::string& accountType, const Invites& invites) {
    const char* sql =
        "SELECT count(DISTINCT id) FROM accounts WHERE type = ? AND id IN (SELECT value FROM json_each(?))";
    return std::stoi(backend.saved.Run(sql, {accountType, WriteJson(invites.Friends)})[0][0]);
}

InviteResponse Invite(Backend& backend, const InviteRequest& request) {
    std::string name = NameOf(request);
    auto invites = backend.saved.Read<Invites>(kind, name);
    size_t before = invites.Friends.size();
    std::set<std::string> known(invites.Friends.begin(), invites.Friends.end());
    for (const std::string& id : request.AccountIdList)
        if (known.insert(id).second) invites.Friends.push_back(id);
    if (invites.Friends.size() > Limits::Friends) throw ApiError(APIResult::BadRequest, "too many friends");
    backend.saved.Write(kind, name, invites);

    InviteData data{int(invites.Friends.size()), CountPlaying(backend, request.AccountType, invites),
                    invites.Counted};
    return {request.UserId, request.AccountType, int(invites.Friends.size() - before), data};
}

// A reward for each so many friends who play; none, as long as there are too few.
FetchRewardResponse FetchReward(Backend& backend, const FetchRewardRequest& request) {
    std::string name = NameOf(request);
    auto invites = backend.saved.Read<Invites>(kind, name);
    const InviteConfig& config = backend.content->database.Get().Invite;
    if (request.Received < invites.Rewards) return {config.RewardType, config.RewardValue};
    int needed = std::max(config.RewardCounter, 1);
    if (CountPlaying(backend, request.AccountType, invites) < invites.Counted + needed) return {};
    invites.Counted += needed;
    ++invites.Rewards;
    backend.saved.Write(kind, name, invites);
    // A server that has gone back to the copy of the day before knows less than the player's game.
    if (request.Received >= invites.Rewards) return {};
    return {config.RewardType, config.RewardValue};
}

void Reset(Backend& backend, const ResetInviteRequest& request) {
    std::string name = NameOf(request);
    backend.saved.Write(kind, name, Invites{.Rewards = backend.saved.Read<Invites>(kind, name).Rewards});
}

}  // namespace

void Routes::AddInvites() {
    Add(Invite);
    Add(FetchReward);
    Add(Reset);
}
