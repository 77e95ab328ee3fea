#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/records/CurrencyType.h"
#include "core/records/Table.h"
#include "core/records/db/ConfigRows.h"
#include "core/util/ODateTime.h"
#include "platform/app/Application.h"
#include "platform/reflect/TypeInfo.h"

// The player, the accounts and the named values of a save. Times are ticks of the game's clock.

ENUM(SocialAccountType, Facebook = 1, Google, AppleID, Apple, Firebase = 7, Tapfiliate)
ENUM(HelpItemType, FiftyFifty, AskFriend)

// An account that the player can sign in with.
struct SocialAccountSave {
    std::string UserId;
    std::string AccountType;  // the name of a SocialAccountType
    std::string AccountId;
    std::string DisplayName;
    std::string Email;
    std::string Token;  // these two are secrets for the running sign-in: never saved, sent or printed
    std::string RawNonce;

    FIELDS(UserId, AccountType, AccountId, DisplayName, Email)
};

// A price that is still to be taken, for something that the player has already.
struct DebtSave {
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    double Value = 0;  // added to the currency, so below 0

    FIELDS(CurrencyType, Value)
};

// Something from outside the game: paid for in the store, or a gift.
struct ReceiptSave {
    std::string Id;         // the store's transaction, or the gift's name
    std::string ProductId;  // of what was paid for; empty for a gift
    RewardData Gift;

    FIELDS(Id, ProductId, Gift)
};

struct PlayerSave {
    std::string GameVersion = Application::Version();  // the one that the player began with
    double Energy = 10;
    double Lifes = 0;
    double EnergyMax = 10;
    double Money = 0;
    double VivUziv = 0;
    double FreeVivUziv = 0;
    double Key = 0;
    double FreeKey = 0;
    double TotalExp = 0;
    double Exp = 0;
    int Level = 1;
    double PlatinumKey = 0;
    int Advertisement = 3;
    int NumGamePlayed = 0;
    int LastMusicAlbumId = 1;
    std::string NextDailyOfferType = "SpecialOffer";  // the name of a CurrencyType
    std::string ExpressionID;
    int LastStoryID = 0;
    double KeyGenTimeRemaining = 0;
    double AdsTimeRemaining = 0;
    bool TimeTravelActivated = false;
    bool PrivacyAgreementAccepted = false;
    int64_t AdsLastReset = ODateTime::Now().ticks;
    std::vector<int64_t> ListAdsVivuzivReadyAt;
    int AdsVivuzivReceivedToday = 0;
    std::vector<int64_t> ListAdsLifeReadyAt;
    int AdsLifeReceivedToday = 0;
    std::vector<int64_t> ListAdsCashReadyAt;
    int AdsCashReceivedToday = 0;
    bool IsAutoPlay = false;
    int AutoPlaySpeed = 1;
    int64_t ChallengeDoubleCashReadyAt = AdsLastReset;
    bool isLoginShown = false;
    bool isFBShown = false;
    std::vector<std::string> UnlimitedBoosterUntilKeys;  // names of BoosterTypes, and until when
    std::vector<int64_t> UnlimitedBoosterUntilValues;
    int64_t StartedPlayingSince = AdsLastReset;
    bool IsFirstDailyLogin = true;
    int64_t NextDailyOfferAvailableAt = AdsLastReset + TimeSpan::TicksPerDay;
    bool HasLikedFacebook = false;
    int64_t lastLogin = AdsLastReset;
    Table<SocialAccountSave> Accounts;
    Table<ReceiptSave> Receipts, DueReceipts;  // due: still to be given (accounts/Receipts.h)
    Table<DebtSave> Debts;                     // DataManager's, in their order

    FIELDS(GameVersion, Energy, Lifes, EnergyMax, Money, VivUziv, FreeVivUziv, Key, FreeKey, TotalExp, Exp,
           Level, PlatinumKey, Advertisement, NumGamePlayed, LastMusicAlbumId, NextDailyOfferType,
           ExpressionID, LastStoryID, KeyGenTimeRemaining, AdsTimeRemaining, TimeTravelActivated,
           PrivacyAgreementAccepted, AdsLastReset, ListAdsVivuzivReadyAt, AdsVivuzivReceivedToday,
           ListAdsLifeReadyAt, AdsLifeReceivedToday, ListAdsCashReadyAt, AdsCashReceivedToday, IsAutoPlay,
           AutoPlaySpeed, ChallengeDoubleCashReadyAt, isLoginShown, isFBShown, UnlimitedBoosterUntilKeys,
           UnlimitedBoosterUntilValues, StartedPlayingSince, IsFirstDailyLogin, NextDailyOfferAvailableAt,
           HasLikedFacebook, lastLogin, Accounts, Receipts, DueReceipts, Debts)
};

struct InviteData {
    int TotalInvited = 0;
    int TotalPlayed = 0;
    int TotalCounted = 0;

    FIELDS(TotalInvited, TotalPlayed, TotalCounted)
};

// An account for inviting others.
struct AccountSave {
    std::string UserId;
    std::string AccountType;  // the name of a SocialAccountType
    std::string AccountId;
    std::string Email;
    std::string AffiliateId;
    std::string ReferralLink;
    ::InviteData InviteData;

    FIELDS(UserId, AccountType, AccountId, Email, AffiliateId, ReferralLink, InviteData)
};

struct UserSave {
    std::string UserId;
    std::string DeviceId;
    std::string Password;  // always empty: nobody sets it, and it is never saved
    std::string DisplayName;
    bool IsNameEdited = false;
    bool IsGuestUser = true;
    bool PageLiked = false;
    bool NFTWalletConnected = false;
    Table<AccountSave> Accounts;

    FIELDS(UserId, DeviceId, DisplayName, IsNameEdited, IsGuestUser, PageLiked, NFTWalletConnected, Accounts)
};

struct QuizHelpItemSave {
    HelpItemType Type = HelpItemType::FiftyFifty;
    int Num = 1;

    FIELDS(Type, Num)
};

struct QuestionSave {
    Table<QuizHelpItemSave> HelpItems;

    FIELDS(HelpItems)

    std::shared_ptr<QuizHelpItemSave> GetQuizHelpItemSave(HelpItemType type);
};

// What dialogue scenes remember.
struct KeyValuePairSave {
    std::string key;
    std::string value = "undefined";

    FIELDS(key, value)

    void Reset() { value = "undefined"; }
};

struct StatisticSave {
    std::string Key;
    double Value = 0;

    FIELDS(Key, Value)
};
