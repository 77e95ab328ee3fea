#pragma once

#include <vector>

#include "backend/APITools.h"
#include "core/records/RewardType.h"
#include "core/records/save/PlayerSaves.h"

// Friends whom the player invited over a social network.

struct InviteRequest : AbstractAPIRequestBody {
    InviteRequest() : AbstractAPIRequestBody("Invite", "invite") {}
    std::string UserId;
    std::string AccountType;                 // of the network
    std::vector<std::string> AccountIdList;  // the friends'
    FIELDS(UserId, AccountType, AccountIdList)
};
struct InviteResponse {
    std::string UserId;
    std::string AccountType;
    int Invited = 0;  // by this request
    ::InviteData InviteData;
    FIELDS(UserId, AccountType, Invited, InviteData)
};

struct FetchRewardRequest : AbstractAPIRequestBody {
    FetchRewardRequest() : AbstractAPIRequestBody("Invite", "fetchReward") {}
    std::string UserId, AccountType, Platform;
    int Received = 0;  // rewards so far: one whose response was lost is given again
    FIELDS(UserId, AccountType, Platform, Received)
};
struct FetchRewardResponse {
    ::RewardType RewardType = {};
    double RewardValue = 0;
    FIELDS(RewardType, RewardValue)
};

struct ResetInviteRequest : AbstractAPIRequestBody {
    ResetInviteRequest() : AbstractAPIRequestBody("Invite", "resetInvite") {}
    std::string UserId, AccountType;
    FIELDS(UserId, AccountType)
};
