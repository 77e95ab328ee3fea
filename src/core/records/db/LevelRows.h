#pragma once

#include "core/records/CurrencyType.h"
#include "platform/reflect/TypeInfo.h"

// What tunes the hidden-object levels, apart from the ladder (LadderRows.h): abilities, upgrades, commanders,
// drones, stars, boosters.

ENUM(ValueType, Bool, Int, Float, Double, String)

struct AbilityDB {
    std::string AbilityType;
    std::string Name;
    std::string Description;
    bool IsRecommended = false;
    std::string IconName;
    std::string EffectName;
    std::string EffectNamePlural;
    std::string ValueType;          // a ValueType: how the values of its levels are read
    bool IsPassiveAbility = false;  // rises with its commander or drone instead of being bought
    bool IsUpgradeable = false;

    FIELDS(AbilityType, Name, Description, IsRecommended, IconName, EffectName, EffectNamePlural, ValueType,
           IsPassiveAbility, IsUpgradeable)
};

// The table of these also takes the rows of drones and commanders once the abilities are there; a
// dynamic_cast tells them apart.
struct AbilityLevelDB {
    virtual ~AbilityLevelDB() = default;

    std::string AbilityType;
    int Level = 0;
    double UpgradeTime = 0;
    std::string Value;

    FIELDS(AbilityType, Level, UpgradeTime, Value)
};

struct CharacterAbilityLevelDB : AbilityLevelDB {
    using Super = AbilityLevelDB;
    int ID = 0;  // of the commander or drone

    FIELDS(ID)
};
struct CommanderAbilityLevelDB : CharacterAbilityLevelDB {};
struct DroneAbilityLevelDB : CharacterAbilityLevelDB {};

struct AbilityPriceDB {
    std::string AbilityType;
    int Level = 0;
    CurrencyType Currency = CurrencyType::None;
    double Value = 0;

    FIELDS(AbilityType, Level, Currency, Value)
};

// ---- Warehouse and conveyor belt

struct TechUpgradeLevelDB {
    std::string TechUpgradeType;  // "Warehouse" or "Conveyorbelt"
    int Level = 0;
    std::string ImageName;

    FIELDS(TechUpgradeType, Level, ImageName)
};

// What it costs to finish at once an upgrade that still takes this long.
struct TechUpgradeSpeedUpPriceDB {
    float UpgradeDuration = 0;
    int UpgradePriceVC = 0;  // Vivuziv

    FIELDS(UpgradeDuration, UpgradePriceVC)
};

// ---- Commanders and drones

struct CommanderDB {
    int ID = 0;  // also that of the character who commands
    int UnlockAtChapterID = 0;
    int UnlockAtGameLevel = 0;  // the player's level
    int MusicAlbumID = 0;       // played while the commander is in charge

    FIELDS(ID, UnlockAtChapterID, UnlockAtGameLevel, MusicAlbumID)
};

struct CommanderLevelDB {
    int ID = 0;
    int Level = 0;
    std::string Image;
    std::string CommanderUpgradeRewardTemplateId;  // for reaching the level

    FIELDS(ID, Level, Image, CommanderUpgradeRewardTemplateId)
};

ENUM(DroneType, Unknown, Air, Ocean, Land)

struct DroneDB {
    int ID = 0;
    int UnlockAtChapterID = 0;
    int UnlockAtGameLevel = 0;
    std::string DroneName;
    DroneType Type = DroneType::Unknown;

    FIELDS(ID, UnlockAtChapterID, UnlockAtGameLevel, DroneName, Type)
};

struct DroneLevelDB {
    int ID = 0;
    int Level = 0;
    std::string Image;
    std::string NamePrefix;
    std::string BackgroundImage;
    std::string ButtonImage;
    std::string Name;

    FIELDS(ID, Level, Image, NamePrefix, BackgroundImage, ButtonImage, Name)
};

// ---- In the level

struct StarRatingDB {
    std::string StarName;  // a StarRatings
    std::string StarImageName;
    float RatingWindow = 0;  // the time window that earns this star

    FIELDS(StarName, StarImageName, RatingWindow)
};

struct ChallengeObjectiveSettingDB {
    std::string ChallengeType;  // a ConditionType
    std::string ChallengeImageName;
    std::string ChallengeColor;  // numbers separated by commas

    FIELDS(ChallengeType, ChallengeImageName, ChallengeColor)
};

struct BoosterDB {
    std::string BoosterType;  // a BoosterType
    std::string Name;
    std::string Description;
    std::string EffectName;
    std::string EffectNamePlural;
    std::string ValueType;  // a ValueType: how the value is read
    std::string Value;
    std::string IconName;

    FIELDS(BoosterType, Name, Description, EffectName, EffectNamePlural, ValueType, Value, IconName)
};

struct BoosterPriceDB {
    std::string BoosterType;
    CurrencyType Currency = CurrencyType::None;
    double Value = 0;

    FIELDS(BoosterType, Currency, Value)
};

// Something the player buys and switches on, for a time when it has a duration.
struct ActiveItemDB {
    int Id = 0;
    std::string Name;  // key of a translated text
    double Duration = 0;
    std::string Trigger;  // switches it on by itself, even when the player has none
    double Price = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    std::string EventHandler;  // the event that goes out when it starts and stops
    int InitNumOfItem = 0;
    std::string ImageName;

    FIELDS(Id, Name, Duration, Trigger, Price, CurrencyType, EventHandler, InitNumOfItem, ImageName)
};

struct MinigameList {
    static constexpr const char* GameHiddenObjectScene = "GameHiddenObject";
    static constexpr const char* Minigame1 = "Minigame1";
    static constexpr const char* Minigame2 = "Minigame2";
    static constexpr const char* Minigame3 = "Minigame3";
};
