#pragma once

#include <string>

#include "core/records/CurrencyType.h"
#include "platform/reflect/TypeInfo.h"

// The cast of the story, the awards it competes for, and what players collect.

ENUM(CharType, Unknown, Helob, Neutral, Purple, Draco, Voly)  // a character's team
ENUM(ExpressionType, Default, Normal, Inventory)

struct CharacterDB {
    int Id = 0;
    std::string FirstName;
    std::string LastName;
    std::string Description;  // key
    CharType Type = CharType::Unknown;

    FIELDS(Id, FirstName, LastName, Description, Type)

    std::string Name() const { return FirstName + " " + LastName; }
};

struct ChapterCharacterDB {
    int ChapterId = 0;
    int CharacterId = 0;

    FIELDS(ChapterId, CharacterId)
};

struct CharacterCircleDB {
    int Id = 0;
    std::string Color;
    std::string Icon;

    FIELDS(Id, Color, Icon)
};

// ---- Portraits

struct ExpressionDB {
    std::string Id;  // character-appearance-number; a character starts with "X-1-0" or "X-1-1"
    std::string Name;
    int CharId = 0;
    int AppearanceId = 0;
    std::string BundleName;  // when empty, the bundle is named like the picture
    std::string AssetName;
    int ChapterId = 0;
    double Price = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;

    FIELDS(Id, Name, CharId, AppearanceId, BundleName, AssetName, ChapterId, Price, CurrencyType)
};

struct ExpressionPriceDB {
    ::ExpressionType ExpressionType = ::ExpressionType::Default;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    double Price = 0;

    FIELDS(ExpressionType, CurrencyType, Price)
};

// What one portrait costs as an avatar, in place of its usual price.
struct ExpressionOverloadsDB {
    std::string Id;  // the portrait's AssetName
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    double Price = 0;
    int UnlockChapterId = 0;

    FIELDS(Id, CurrencyType, Price, UnlockChapterId)
};

// ---- Awards

struct VoteDB {
    int Id = 0;
    std::string Name;         // key
    std::string Title;        // key
    std::string Description;  // key

    FIELDS(Id, Name, Title, Description)
};

struct VotingTicketDB {
    int Id = 0;
    std::string Name;  // key
    double Price = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    int NumOfVote = 0;

    FIELDS(Id, Name, Price, CurrencyType, NumOfVote)
};

struct VotingPeriodeDB {
    int Id = 0;
    std::string Name;       // key
    std::string StartTime;  // "yyyyMMdd HH:mm:ss"
    std::string EndTime;

    FIELDS(Id, Name, StartTime, EndTime)
};

// ---- Collections

// An icon that choices give.
struct InventoryDB {
    int Id = 0;
    std::string Name;  // key
    std::string ImageName;
    std::string Type;
    std::string ColorHex;

    FIELDS(Id, Name, ImageName, Type, ColorHex)
};

struct TrophyDB {
    int Id = 0;
    std::string Name;         // key
    std::string Description;  // key
    std::string ImageName;
    std::string Expression;  // path of the value that has to reach TargetValue
    int TargetValue = 0;
    int InventoryId = 0;
    double ExpReward = 0;
    double PlatinumKeyReward = 0;
    double TimeTravelReward = 0;

    FIELDS(Id, Name, Description, ImageName, Expression, TargetValue, InventoryId, ExpReward,
           PlatinumKeyReward, TimeTravelReward)
};

// The glow around an icon, in one of its tones.
struct AuraDB {
    int ID = 0;  // the icon's, times 10, plus the tone
    std::string ColorHex;

    FIELDS(ID, ColorHex)

    int InventoryID() const { return ID / 10; }
    int AuraTone() const { return ID % 10; }
    Color AuraColor() const;  // white when ColorHex is no colour
};
