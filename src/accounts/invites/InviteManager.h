#pragma once

#include "backend/records/InviteRequests.h"
#include "core/engine/AbstractEngine.h"
#include "core/engine/Logger.h"

class Reward;

// The friends whom the player invited, and what the player gets for those who play.
class InviteManager : public AbstractEngine<InviteManager> {
public:
    CLASS(InviteManager, PlainEngine)

    // The friends' accounts. It is the Facebook adapter that has them invited.
    void Invite(SocialAccountType type, std::vector<std::string> accountIdList);
    void FetchReward(SocialAccountType type);  // and grants it; runs by itself every five minutes
    void ResetInvite(SocialAccountType type);

    // Whether it worked, and what the server said
    Event<bool, std::string, InviteResponse> OnInvite;
    Event<bool, std::string, std::shared_ptr<Reward>> OnFetchReward;  // null: nothing is owed
    Event<bool, std::string> OnResetInvite;

    // For so many friends who play
    int RewardCounter() const;
    ::RewardType RewardType() const;
    double RewardValue() const;

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;

protected:
    double UpdateInterval() const override { return 300; }
    void UpdateEngine() override;

private:
    static constexpr Logger Log{"[InviteManager]."};
};

namespace G {
InviteManager& Invite();
}
