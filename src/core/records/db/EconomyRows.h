#pragma once

#include "core/records/CurrencyType.h"
#include "core/records/RewardType.h"
#include "platform/reflect/TypeInfo.h"

// What the player starts with, earns and buys. Intervals are in seconds, dates are "yyyyMMdd HH:mm:ss", and
// texts that name an enumeration's value may name none.

struct PlayerDB {
    double InitialVivuziv = 0;
    double InitialMoney = 0;
    double InitialExp = 0;
    double InitialKey = 0;
    double InitialPlatinumKey = 0;
    double InitialFreeKey = 0;
    double InitialLifes = 0;
    double InitialAds = 0;  // how many advertisements may be watched for a reward
    double VoteExpReward = 0;
    double VoteCashReward = 0;
    int64_t KeyGeneratorInterval = 0;
    int64_t AdsGeneratorInterval = 0;
    int64_t AdsVivuzivGeneratorInterval = 0;
    int64_t AdsLifeGeneratorInterval = 0;
    int64_t AdsCashGeneratorInterval = 0;
    int64_t ChallengeDoubleCashInterval = 0;
    int AdsVivuzivDailyMax = 0;
    int AdsLifeDailyMax = 0;
    int AdsCashDailyMax = 0;
    int KeyGeneratorValue = 0;
    int AdsGeneratorValue = 0;
    int KeyGeneratorMaxValue = 0;  // who holds this many gets no free key
    int AdvertisementMaxValue = 0;
    int InventoryToPlatinumKeyRequired = 0;  // collected icons that make one platinum key
    std::string PrivacyAgreement;
    bool ShowPrivacyAgreement = false;
    bool NFTActive = false;

    FIELDS(InitialVivuziv, InitialMoney, InitialExp, InitialKey, InitialPlatinumKey, InitialFreeKey,
           InitialLifes, InitialAds, VoteExpReward, VoteCashReward, KeyGeneratorInterval,
           AdsGeneratorInterval, AdsVivuzivGeneratorInterval, AdsLifeGeneratorInterval,
           AdsCashGeneratorInterval, ChallengeDoubleCashInterval, AdsVivuzivDailyMax, AdsLifeDailyMax,
           AdsCashDailyMax, KeyGeneratorValue, AdsGeneratorValue, KeyGeneratorMaxValue, AdvertisementMaxValue,
           InventoryToPlatinumKeyRequired, PrivacyAgreement, ShowPrivacyAgreement, NFTActive)
};

struct PlayerLevelDB {
    int Id = 0;           // the level
    std::string Trigger;  // the expression that is met when the level is reached
    std::string RewardTemplateId;

    FIELDS(Id, Trigger, RewardTemplateId)
};

// ---- Requirements and rewards that other rows name. All rows with the same Id belong together.

ENUM(RequirementType, Expression = 1, Key)

struct RequirementTemplateDB {
    int Id = 0;
    std::string Type;  // a RequirementType
    std::string Value;

    FIELDS(Id, Type, Value)
};

ENUM(RewardCategory, None, NFT)

struct RewardTemplateDB {
    std::string Id;
    std::string Name;
    std::string RewardType;  // a RewardType
    std::string Value;       // an amount, or which booster, album, ...
    double Quantity = 0;     // how many times the value is given; for passed levels this alone is the amount
    std::string AvailabilityRuleId;
    std::string RewardCategory;  // a RewardCategory

    FIELDS(Id, Name, RewardType, Value, Quantity, AvailabilityRuleId, RewardCategory)
};

struct GlobalRewardDB {
    int Id = 0;
    std::string Name;
    std::string RequirementTemplateId;
    std::string RewardTemplateId;
    std::string BackgroundImage;
    std::string Description;

    FIELDS(Id, Name, RequirementTemplateId, RewardTemplateId, BackgroundImage, Description)
};

ENUM(VisualBehavior, None = 1, GreyOut, Disable)

// When a screen object or a reward is there for the player, and how it looks when it is not.
struct AvailabilityRuleDB {
    std::string Id;
    std::string GameObjectName;
    std::string RequirementExpression;
    std::string UpdateConditionExpression;  // what makes the rule be looked at again
    std::string ClickFeedback;              // when it is pressed though it is not available
    std::string ClickFeedbackWhenActive;
    std::string VisualBehavior;  // a VisualBehavior

    FIELDS(Id, GameObjectName, RequirementExpression, UpdateConditionExpression, ClickFeedback,
           ClickFeedbackWhenActive, VisualBehavior)
};

// ---- The shop

struct GameItemDB {
    int Id = 0;
    std::string Name;
    double Price = 0;
    std::string CurrencyType;  // a CurrencyType
    double Value = 0;
    std::string RewardType;  // a RewardType
    std::string ImageName;
    std::string ProductID;  // in the application store, for items that cost real money
    std::string Description;
    std::string RewardTemplateID;  // given instead of Value when not empty
    int Quota = 0;                 // how often it can be bought; -1 without limit
    bool IsEnabled = false;

    FIELDS(Id, Name, Price, CurrencyType, Value, RewardType, ImageName, ProductID, Description,
           RewardTemplateID, Quota, IsEnabled)
};

struct GameItemDiscountDB {
    int Id = 0;
    std::string Name;  // key of a translated text
    double Price = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    double Value = 0;
    RewardType ValueType = RewardType::None;
    std::string StartTime;
    std::string EndTime;
    int GameItemId = 0;

    FIELDS(Id, Name, Price, CurrencyType, Value, ValueType, StartTime, EndTime, GameItemId)
};

struct GameItemBundleDB {
    int Id = 0;
    std::string Name;
    std::string Description;
    std::string RequirementTemplateId;  // when the offer is shown
    std::string RewardTemplateId;       // for all packs together
    std::string StartTime;
    std::string EndTime;

    FIELDS(Id, Name, Description, RequirementTemplateId, RewardTemplateId, StartTime, EndTime)
};

struct GameItemBundlePackDB {
    int Id = 0;
    int GameItemBundleId = 0;
    int GameItemId = 0;
    std::string RewardTemplateId;
    int ClaimNumberMax = 0;  // claims that complete the pack

    FIELDS(Id, GameItemBundleId, GameItemId, RewardTemplateId, ClaimNumberMax)
};

// Shown in the order of the table.
struct VivuzivShopItemDB {
    std::string Name;
    int ItemQuantity = 0;
    std::string Type;
    std::string SubType;  // of boosters: a BoosterType
    int VivuzivPrice = 0;
    bool IsAvailable = false;  // otherwise it is shown locked
    std::string AvailabilityRuleId;

    FIELDS(Name, ItemQuantity, Type, SubType, VivuzivPrice, IsAvailable, AvailabilityRuleId)
};

// ---- Missions

ENUM(PlayerMissionType, DailyLogin)

struct PlayerMissionDB {
    int Id = 0;
    std::string Name;
    std::string Type;  // a PlayerMissionType
    std::string RewardTemplateID;
    bool IsEnable = false;
    std::string Description;
    double DurationInSecond = 0;

    FIELDS(Id, Name, Type, RewardTemplateID, IsEnable, Description, DurationInSecond)
};
