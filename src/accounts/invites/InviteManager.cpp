#include "accounts/invites/InviteManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/rewards/Reward.h"

REGISTER_CLASS(InviteManager)

InviteManager& G::Invite() {
    return InviteManager::Instance();
}

void InviteManager::Invite(SocialAccountType, std::vector<std::string>) {}
void InviteManager::FetchReward(SocialAccountType) {}
void InviteManager::ResetInvite(SocialAccountType) {}

int InviteManager::RewardCounter() const {
    return G::GameDB().DB->Invite.RewardCounter;
}
RewardType InviteManager::RewardType() const {
    return G::GameDB().DB->Invite.RewardType;
}
double InviteManager::RewardValue() const {
    return G::GameDB().DB->Invite.RewardValue;
}
