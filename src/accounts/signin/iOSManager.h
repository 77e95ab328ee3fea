#pragma once

#include "accounts/signin/SocialAdapter.h"
#include "core/engine/Logger.h"

struct EventItem;

// Signs the player in on Apple devices, in two ways: with the Game Center's player, and with an Apple ID.
// There ThirdPartyManager::AddThirdParty adds it; events on the queue make it work.
class iOSManager : public SocialAdapter {
public:
    iOSManager() { Log("iOS Manager created..."); }
    void LoginGameCenter();
    void LogoutGameCenter();
    void LoginAppleID();
    void LogoutAppleID();

    void Initialize() override;
    std::string ToString() const override { return "iOSManager"; }

private:
    static constexpr Logger Log{"[iOSManager]."};

    static const Network GameCenter, AppleID;
    void OnEventCalled(EventItem& item);
    void OnGameCenterResponse(ServiceResult result, SocialUser user);
    void OnAppleIDResponse(ServiceResult result, SocialUser user);
    void OnSignedIn(const Network& network, const ServiceResult& result, const SocialUser& user);
    void SignOut(const Network& network);
};
