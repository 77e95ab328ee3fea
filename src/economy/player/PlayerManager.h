#pragma once

#include <memory>
#include <optional>

#include "core/engine/AbstractEngine.h"
#include "core/records/CurrencyType.h"
#include "core/records/db/EconomyRows.h"
#include "core/records/save/PlayerSaves.h"
#include "core/util/Timer.h"
#include "economy/player/IPurchasable.h"
#include "economy/player/PlayerLevel.h"

class CharExpression;
class Transaction;

// Who plays and what the player owns: amounts, level, portrait. All of it is kept in the save. It is read by
// name here, and written by AddCurrencyValue where somebody may want to hear of it, else in Save().
class PlayerManager : public AbstractEngine<PlayerManager> {
public:
    CLASS(PlayerManager, PlainEngine)

    PlayerManager();
    ~PlayerManager();

    // To be asked for each time, as a load from the cloud replaces it.
    PlayerSave& Save() const;

    // ---- Amounts

    // The way to change an amount; `value` may be negative. Vivuziv and keys never fall below 0, and their
    // free part is spent first.
    void AddCurrencyValue(CurrencyType type, double value, CurrencySource source = CurrencySource::None);
    double GetCurrencyValue(CurrencyType type) const;  // -1 for those that are not asked for this way
    bool InsufficientCurrency(CurrencyType type, double value) const;

    // The value that was asked for, the amount before and after. It comes last.
    Event<CurrencyType, double, double, double, CurrencySource> OnCurrencyAdded;
    // Before the change. The limits are taken into account already, but for free keys.
    Event<double, CurrencySource> OnMoneyAdded, OnVivUzivAdded, OnFreeVivUzivAdded, OnKeyAdded,
        OnFreeKeyAdded, OnExpAdded, OnAdvertisementAdded, OnEnergyAdded, OnLifesAdded, OnPlatinumKeyAdded;
    Event<double, double> OnAfterExpAdded, OnAfterPlatinumKeyAdded;  // the amount before and after

    double Money() const { return Save().Money; }
    double VivUziv() const { return Save().VivUziv; }  // with the free ones
    double FreeVivUziv() const { return Save().FreeVivUziv; }
    double Key() const { return Save().Key; }  // with the free ones
    double FreeKey() const { return Save().FreeKey; }
    double PlatinumKey() const { return Save().PlatinumKey; }
    double Exp() const { return Save().Exp; }            // towards the next level
    double TotalExp() const { return Save().TotalExp; }  // never falls
    double Energy() const { return Save().Energy; }
    double EnergMax() const { return Save().EnergyMax; }
    // Not what players call their lives: levels take those from the booster `lifes`, and leave this as it is.
    double Lifes() const { return Save().Lifes; }
    int Advertisement() const { return Save().Advertisement; }  // how many may be watched for a reward

    // ---- Buying

    // Marks the thing as bought immediately; the price is taken by a transaction that follows. `force` gives
    // it away.
    bool Purchase(IPurchasable& item, bool force);
    // After every attempt to buy: the item, whether it succeeded, and a message for the log.
    Event<IPurchasable&, bool, std::string> OnPurchase;

    // Carries out what was queued. A price whose rewards all fail is given back.
    void Processing(const Transaction& transaction);

    // ---- Levels

    int Level() const { return Save().Level; }
    PlayerLevel* GetLevel(int id) const;  // null when there is no such level
    PlayerLevel* GetNextLevel() const { return GetNextLevel(Level()); }
    PlayerLevel* GetNextLevel(int currentLevel) const { return GetLevel(currentLevel + 1); }
    double GetNextLevelExp() const;
    void CheckLevel();  // levels up when enough has been earned
    // The new level, what it brought, and whether the next one is reached already.
    Event<int, RewardList, bool> OnLevelUp;
    std::vector<std::unique_ptr<PlayerLevel>> PlayerLevels;

    // ---- What comes back with time: free keys, and ads that may be watched for a reward

    Timer KeyGeneratorTimer, AdvertisementTimer;

    // Brings the list of a kind to its number of slots, each with the end of its cooldown, the earliest
    // first.
    void UpdateAdsVivuzivReadyAt();
    void UpdateAdsCashReadyAt();
    void UpdateAdsLifeReadyAt();
    static void UpdateAdsReady(std::vector<int64_t>& readyAt, int maxAds);
    void ResetAdsReceivedToday();  // when today is another day than at the last reset

    // ---- Portrait and accounts

    CharExpression* Avatar() const;          // often null
    void SetAvatar(CharExpression* avatar);  // raises no event
    void ChangeAvatar(CharExpression& avatar);
    Event<CharExpression*> OnAvatarChanged;

    bool IsFacebookLoggedOn() const;
    void SetFacebookLoggedOn(bool isLoggedOn);
    bool IsGoogleLoggedOn() const;
    void SetGoogleLoggedOn(bool isLoggedOn);
    bool IsAppleLoggedOn() const;
    void SetAppleLoggedOn(bool isLoggedOn);
    bool IsAppleIDLoggedOn() const;
    void SetAppleIDLoggedOn(bool isLoggedOn);
    void Clear();  // nobody is logged on any more; the AppleID flag stays

    // Made when there is none, unless only existing ones are asked for. The type in any case of letters.
    std::shared_ptr<SocialAccountSave> GetAccountSave(SocialAccountType type, bool checkExisting);
    std::shared_ptr<SocialAccountSave> GetAccountSave(const std::string& type, bool checkExisting);
    void RemoveAccountSave(SocialAccountType type);
    Table<SocialAccountSave>& Accounts() const { return Save().Accounts; }

    // What a new player is asked to agree to, before the game begins.
    bool ShowPrivacyAgreement() const { return db->ShowPrivacyAgreement; }
    std::string PrivacyAgreement() const;
    bool PrivacyAgreementAccepted() const { return Save().PrivacyAgreementAccepted; }

    // ---- The rest of the save

    int NumGamePlayed() const { return Save().NumGamePlayed; }
    int LastStoryID() const { return Save().LastStoryID; }
    int LastMusicAlbumId() const { return Save().LastMusicAlbumId; }
    bool IsAutoPlay() const { return Save().IsAutoPlay; }
    int AutoPlaySpeed() const { return Save().AutoPlaySpeed; }
    bool TimeTravelActivated() const { return Save().TimeTravelActivated; }
    const std::string& NextDailyOfferType() const { return Save().NextDailyOfferType; }
    const std::string& ExpressionID() const { return Save().ExpressionID; }
    double KeyGenTimeRemaining() const { return Save().KeyGenTimeRemaining; }
    double AdsTimeRemaining() const { return Save().AdsTimeRemaining; }
    int64_t AdsLastReset() const { return Save().AdsLastReset; }
    int AdsVivuzivReceivedToday() const { return Save().AdsVivuzivReceivedToday; }
    int AdsCashReceivedToday() const { return Save().AdsCashReceivedToday; }
    int AdsLifeReceivedToday() const { return Save().AdsLifeReceivedToday; }
    const std::vector<int64_t>& ListAdsVivuzivReadyAt() const { return Save().ListAdsVivuzivReadyAt; }
    const std::vector<int64_t>& ListAdsCashReadyAt() const { return Save().ListAdsCashReadyAt; }
    const std::vector<int64_t>& ListAdsLifeReadyAt() const { return Save().ListAdsLifeReadyAt; }

    // ---- The game's tuning. Intervals are in seconds.

    double InitialVivuziv() const { return db->InitialVivuziv; }
    double InitialMoney() const { return db->InitialMoney; }
    double InitialExp() const { return db->InitialExp; }
    double InitialKey() const { return db->InitialKey; }
    double InitialPlatinumKey() const { return db->InitialPlatinumKey; }
    double InitialFreeKey() const { return db->InitialFreeKey; }
    double InitialLifes() const { return db->InitialLifes; }
    double InitialAds() const { return db->InitialAds; }
    double VoteExpReward() const { return db->VoteExpReward; }
    double VoteCashReward() const { return db->VoteCashReward; }
    int64_t KeyGeneratorInterval() const { return db->KeyGeneratorInterval; }
    int64_t AdsGeneratorInterval() const { return db->AdsGeneratorInterval; }
    int64_t AdsVivuzivGeneratorInterval() const { return db->AdsVivuzivGeneratorInterval; }
    int64_t AdsLifeGeneratorInterval() const { return db->AdsLifeGeneratorInterval; }
    int64_t AdsCashGeneratorInterval() const { return db->AdsCashGeneratorInterval; }
    int64_t ChallengeDoubleCashInterval() const { return db->ChallengeDoubleCashInterval; }
    int AdsVivuzivDailyMax() const { return db->AdsVivuzivDailyMax; }
    int AdsLifeDailyMax() const { return db->AdsLifeDailyMax; }
    int AdsCashDailyMax() const { return db->AdsCashDailyMax; }
    int KeyGeneratorValue() const { return db->KeyGeneratorValue; }
    int AdsGeneratorValue() const { return db->AdsGeneratorValue; }
    int KeyGeneratorMaxValue() const { return db->KeyGeneratorMaxValue; }
    int AdvertisementMaxValue() const { return db->AdvertisementMaxValue; }
    int InventoryToPlatinumKeyRequired() const { return db->InventoryToPlatinumKeyRequired; }
    bool NFTActive() const { return db->NFTActive; }

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;
    Engines StartsAfter() override;
    std::string Describe() const;  // all that is known of the player; too long for everyday log lines

protected:
    void SetUp() override;
    void Begin() override;
    void UpdateEngine() override;

private:
    void GiveInitialValues();

    void Add(CurrencyType type, double value, CurrencySource source);
    void AddMoney(double value, CurrencySource source);
    void AddVivuziv(double value, CurrencySource source);
    void AddFreeVivuziv(double value, CurrencySource source);
    void AddKey(double value, CurrencySource source);
    void AddFreeKey(double value, CurrencySource source);
    void AddPlatinumKey(double value, CurrencySource source);
    void AddExp(double value, CurrencySource source);
    void AddLife(double value, CurrencySource source);

    // Levels (PlayerManagerLevels.cpp)
    PlayerLevel* GetReadableLevel(int id) const;
    void levelUp(PlayerLevel& level);
    void AddToHistory(const Reward& reward);
    void FireOnLevelUp();

    // What comes back with time (PlayerManagerGenerators.cpp)
    struct Generator;
    static const Generator generators[];
    void StartGenerators();
    void UpdateGenerators();
    double CatchUp(const Generator& generator);
    void StartTimer(const Generator& generator, double secondsAway = 0);
    void Check(const Generator& generator);

    std::shared_ptr<const PlayerDB> db;
    mutable Ref<CharExpression> avatar;

    // Levels that are reached soon after each other raise one event together.
    RewardList _rewardHistory;              // one of each type
    std::optional<double> fireOnLevelUpAt;  // game time; none while nothing is pending
};

namespace G {
PlayerManager& Player();
}
