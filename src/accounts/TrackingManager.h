#pragma once

#include <functional>
#include <vector>

#include "accounts/IThirdParty.h"
#include "accounts/TrackingPayload.h"
#include "core/engine/Logger.h"
#include "core/records/CurrencyType.h"

class Character;
class IPurchasable;
class Inventory;
class Music;
class MusicAlbum;
class Reward;
class Vote;
class VotingTicket;
struct AccountSave;
struct EventItem;
struct InviteData;
struct InviteResponse;

// Tells the analytics services what players do. Each event's value is also added to the statistic of its
// name.
//
//     G::Tracking()->DoTrack("UIStorySelected", {{"StoryId", story.ID()}});
class TrackingManager : public IThirdParty {
public:
    void DoTrack(const std::string& eventName, const TrackingPayload& payload = {});
    void DoTrack(const std::string& eventName, double value, const TrackingPayload& payload = {});
    void DoTrackOnce(const std::string& eventName);  // once an install

    // Until the player has agreed, nothing reaches the services. What has waited is sent then, or forgotten.
    void WaitForAgreement();
    void OnAgreementAnswered(bool accepted);

    void TrackAppOpen();
    void LogGoToMainMenu();
    void TrackEventShare(const std::string& contentType, const std::string& itemID,
                         TrackingPayload payload = {});
    // These two tell nothing unless the amount is above 0.
    void TrackEventEarnVirtualCurrency(CurrencyType type, double amount);
    void TrackEventSpendVirtualCurrency(const std::string& itemName, CurrencyType type, double price,
                                        TrackingPayload payload = {});
    void TrackEventUnlockAchievement(const std::string& achievementID);
    void TrackNumberOfLogins(const std::string& accountType);  // when the player has such an account

    void Initialize() override;
    void Update() override;
    std::string ToString() const override { return "TrackingManager"; }

private:
    static constexpr Logger Log{"[TrackingManager]."};

    static TrackingPayload CreateUserPayload();
    void Send(const std::string& name, double value, AnalyticsParameters parameters);
    void LogFirebaseEvent(const std::string& name, double value, AnalyticsParameters parameters);

    // What happens elsewhere in the game (TrackingListeners.cpp)
    void Listen();
    void OnCurrencyAdded(CurrencyType type, double amount, double previous, double current,
                         CurrencySource source);
    void OnFreeKeyAdded(double amount, CurrencySource source);
    void OnPurchase(IPurchasable& item, bool success, const std::string& message);
    void OnLevelUp(int level, const std::vector<std::shared_ptr<Reward>>& rewards, bool hasNextLevel);
    void OnVote(Character& character, VotingTicket& ticket, Vote& vote, bool success);
    void OnRate(Character& character, double rating, bool success);
    void OnFetchRateCompleted(const std::vector<Character*>& bestFirst);
    void OnBuyInventory(Inventory& icon, int count);
    void OnInventoryConverted(double converted);
    void OnMusicPaused(MusicAlbum& album, Music& music);
    void OnLoggedOn();
    void OnAccountConnected(bool success, const AccountSave& account);
    void OnInvite(bool success, const std::string& message, const InviteResponse& response);
    void OnEventCalled(EventItem& item);
    void TrackInvite(const std::string& accountType, int invited, const InviteData& data);

    double elapsed = 0;  // seconds since the playing time was noted
    bool isWaiting = false;
    std::vector<std::function<void()>> waiting;  // events, in their order
};

namespace G {
TrackingManager* Tracking();  // null while the game quits
}
