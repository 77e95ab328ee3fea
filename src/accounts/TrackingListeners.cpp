/*
 * Turns events of the player, the cast, the inventory, the music and the accounts into named
 * analytics events. Listen subscribes to them when the manager is initialized, and from then on
 * the handlers and small lambdas run as those events fire. They build a name or a payload and hand
 * it to DoTrack, which adds the value to a statistic and sends the event or holds it back. Many
 * names are put together from a type, a source or a character, so each combination has a statistic
 * of its own.
 */
#include <cmath>

#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "accounts/invites/InviteManager.h"
#include "audio/SoundManager.h"
#include "audio/jukebox/Music.h"
#include "audio/jukebox/MusicManager.h"
#include "characters/CharacterManager.h"
#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "characters/VotingManager.h"
#include "core/engine/EventQueueEngine.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/Reward.h"
#include "platform/services/AnalyticsNames.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/StoryManager.h"

// What is told about the rest of the game without its help. Everything else calls DoTrack itself.
void TrackingManager::Listen() {
    auto on = [this](auto& event, auto method) { event += {this, method}; };
    // The lambda keeps the pointer and not the text, so the name has to be a literal or outlive
    // the subscription. The value 1 makes the statistic of that name a running count.
    auto count = [this](auto& event, const char* name) { event += {this, [=, this] { DoTrack(name, 1); }}; };
    // What it is about comes as the event's only argument.
    auto tell = [this](auto& event, const char* name, const char* idName) {
        // Without a value the event counts as 0: the ID is sent, but the statistic does not grow.
        event += {this, [=, this](auto& thing) { DoTrack(name, {{idName, thing.ID()}}); }};
    };

    on(G::Player().OnCurrencyAdded, &TrackingManager::OnCurrencyAdded);
    on(G::Player().OnFreeKeyAdded, &TrackingManager::OnFreeKeyAdded);
    on(G::Player().OnPurchase, &TrackingManager::OnPurchase);
    on(G::Player().OnLevelUp, &TrackingManager::OnLevelUp);
    count(G::Player().OnAvatarChanged, "NumOfAvatarChanged");
    count(G::Chapter().OnChapterCompleted, "NumOfChapterCompleted");

    on(G::Character().OnVote, &TrackingManager::OnVote);
    on(G::Character().OnRate, &TrackingManager::OnRate);
    on(G::Character().OnFetchRateCompleted, &TrackingManager::OnFetchRateCompleted);
    on(G::Inventory().OnBuyInventory, &TrackingManager::OnBuyInventory);
    on(G::Inventory().OnInventoryConverted, &TrackingManager::OnInventoryConverted);
    tell(G::Trophy().OnTrophyUnlocked, "TrophyUnlocked", "TrophyId");
    tell(G::Trophy().OnTrophyClaimed, "TrophyTapped", "TrophyId");

    count(G::Sound()->OnBGMPlay, "NumOfBGMPlayed");
    count(G::Sound()->OnBGMStop, "NumOfBGMStopped");
    on(G::Music().OnMusicPaused, &TrackingManager::OnMusicPaused);
    tell(G::Music().OnPrevious, "MusicPrev", "MusicId");
    tell(G::Music().OnNext, "MusicNext", "MusicId");
    tell(G::Music().OnNextAlbum, "AlbumNext", "AlbumId");

    on(G::User().OnLoggedOn, &TrackingManager::OnLoggedOn);
    on(G::User().OnAccountConnected, &TrackingManager::OnAccountConnected);
    on(G::Invite().OnInvite, &TrackingManager::OnInvite);
    on(G::EventQueue().OnEventCalled, &TrackingManager::OnEventCalled);
}

// ---- What the player owns

void TrackingManager::OnCurrencyAdded(CurrencyType type, double amount, double, double,
                                      CurrencySource source) {
    // The name below tests for above 0 alone, so a change of 0 would be told as "Used".
    if (amount == 0) return;
    // A change of -3 Vivuziv without a source becomes "NumOfVivuzivUsed" with the value 3.
    std::string name = "NumOf" + EnumName(type) + (amount > 0 ? "Received" : "Used");
    if (source != CurrencySource::None) name += "_" + EnumName(source);

    // The direction is in the name already. A negative value would lower the statistic, and
    // LogFirebaseEvent would leave it out.
    DoTrack(name, std::abs(amount));
    // This currency is told a second time under the name of the current story. Without a story the
    // event above still stands.
    if (type == CurrencyType::Vivuziv) {
        if (const Story* story = G::Story().CurrentStory())
            DoTrack(name + "_" + story->Name(), std::abs(amount));
        else
            CDebug::Log("[TrackingManager].Current story is NULL !!!");
    }
    // Takes the amount with its sign and returns unless it is above 0. Spending is told by
    // OnPurchase, which knows the item and its price.
    TrackEventEarnVirtualCurrency(type, amount);
}

void TrackingManager::OnFreeKeyAdded(double amount, CurrencySource) {
    if (amount != 0) DoTrack(amount > 0 ? "FreeKeyGenerated" : "FreeKeyUsed", std::abs(amount));
}

void TrackingManager::OnPurchase(IPurchasable& item, bool success, const std::string&) {
    if (success) TrackEventSpendVirtualCurrency(item.Name(), item.CurrencyType(), item.Price());
}

void TrackingManager::OnLevelUp(int level, const std::vector<std::shared_ptr<Reward>>& rewards, bool) {
    std::string types, amounts;
    for (const std::shared_ptr<Reward>& reward : rewards) {
        // The comma is chosen before types grows, and serves both texts. Rewards of the types A
        // and B give "A,B" and "x of A,y of B"; no rewards give two empty texts.
        std::string comma = types.empty() ? "" : ",", type = EnumName(reward->Type);
        types += comma + type;
        amounts += comma + ::ToString(reward->RewardValueInDouble) + " of " + type;
    }
    DoTrack(AnalyticsEvent::LevelUp, {{AnalyticsParameter::Level, level}, {"Reward", types}});
    DoTrack("SpecialReward", {{AnalyticsParameter::Level, level}, {"Reward", amounts}});
}

void TrackingManager::OnBuyInventory(Inventory& icon, int) {
    double held = 0, collected = 0;
    for (const auto& each : G::Inventory().Inventories) {
        // Fractions are dropped item by item and not from the sum: 1.6 and 1.7 add 2, not 3.
        held += std::trunc(each->Value());
        collected += G::Inventory().GetNumOfCollectedInventory(each->ID());
    }
    std::string name = "NumOfInventory_" + ::ToString(icon.ID());
    DoTrack(name, held);
    if (collected > 0) DoTrack(name + "_Collected", collected);
}

void TrackingManager::OnInventoryConverted(double converted) {
    DoTrack("IconConverted", {{"Value", converted}});
}

void TrackingManager::OnMusicPaused(MusicAlbum&, Music& music) {
    DoTrack("MusicPaused", {{"MusicId", music.ID()}});
}

// ---- The cast

void TrackingManager::OnVote(Character&, VotingTicket& ticket, Vote& vote, bool success) {
    if (!success) return;
    // One vote is told under three names. The empty one comes first and gives the plain
    // "NumOfVote", the total over all tickets; a ticket T and a vote V add "NumOfVoteT" and
    // "NumOfVoteV".
    for (const std::string& name : {std::string(), ticket.Name(), vote.Name()})
        DoTrack("NumOfVote" + name, ticket.NumOfVote());
}

void TrackingManager::OnRate(Character& character, double rating, bool) {
    DoTrack("NumOfRate" + character.Name(), std::trunc(rating));
}

void TrackingManager::OnFetchRateCompleted(const std::vector<Character*>& bestFirst) {
    // The first and last elements are read below, which an empty list does not have.
    if (bestFirst.empty()) return;
    auto nameOf = [](const Character& character) {
        return ::ToString(character.ID()) + "_" + character.Name();
    };
    // The order of the list decides, no rating is compared here. A single character is both the
    // best and the worst.
    DoTrack("CharacterRating",
            {{"BestCharacter", nameOf(*bestFirst.front())}, {"WorstCharacter", nameOf(*bestFirst.back())}});
}

// ---- Who plays, and who brought them

void TrackingManager::OnLoggedOn() {
    DoTrack("Android", 1);
    DoTrack(AnalyticsEvent::Login);
}

void TrackingManager::OnAccountConnected(bool success, const AccountSave& account) {
    if (!success) return;
    CDebug::Log("[TrackingManager].onAccountConnected(", success, ", ", account.AccountType, " ",
                account.AccountId, ")");
    // Nobody is invited by connecting an account, so the value is 0 and the totals travel as
    // parameters alone.
    TrackInvite(account.AccountType, 0, account.InviteData);
    TrackNumberOfLogins(account.AccountType);

    TrackingPayload payload = CreateUserPayload();
    payload.emplace_back(AnalyticsParameter::Method, account.AccountType);
    DoTrack(AnalyticsEvent::SignUp, payload);
}

void TrackingManager::OnInvite(bool success, const std::string&, const InviteResponse& response) {
    if (success) TrackInvite(response.AccountType, response.Invited, response.InviteData);
}

void TrackingManager::TrackInvite(const std::string& accountType, int invited, const InviteData& data) {
    TrackingPayload payload = CreateUserPayload();
    payload.insert(payload.end(), {{"AccountType", accountType},
                                   {"TotalInvited", data.TotalInvited},
                                   {"TotalPlayed", data.TotalPlayed},
                                   {"TotalCounted", data.TotalCounted}});
    // The value is what this one invitation brought, so the statistic adds up over time, while the
    // totals are sent as they stand. With 3 invited, LogFirebaseEvent also puts a parameter
    // "InviteData" of 3 in front; with 0 it does not.
    DoTrack("InviteData", invited, payload);
}

void TrackingManager::OnEventCalled(EventItem& item) {
    // The queue reports its other events here too, and those must pass untouched.
    if (item.EventName != "onTrackInstallSuccess") return;
    item.Done = true;
    TrackingPayload payload = CreateUserPayload();
    // A bool is sent as the text "True" or "False", not as 1 or 0.
    payload.emplace_back("IsAffiliateUser", G::User().IsAffiliateUser());
    payload.emplace_back("ReferralLink", G::User().ReferralLink());
    DoTrack("AffiliateData", 1, payload);
}
