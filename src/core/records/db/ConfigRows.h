#pragma once

#include "core/records/CurrencyType.h"
#include "core/records/RewardType.h"
#include "platform/reflect/TypeInfo.h"

// Online features, news, languages, tutorials, popups and music. Dates are "yyyyMMdd HH:mm:ss".

struct OnlineConfigDB {
    // After a chapter an advertisement is shown to who holds less Vivuziv than this ...
    double AdsMaxVivuzivRequired = 0;
    int AdsNumOfChapterCompletedRequired = 0;  // ... after every so many chapters
    std::string TapfiliateURL;                 // where the invite popup for affiliates leads
    bool AffinityEnabled = false;

    FIELDS(AdsMaxVivuzivRequired, AdsNumOfChapterCompletedRequired, TapfiliateURL, AffinityEnabled)
};

struct InviteConfig {
    int RewardCounter = 0;
    ::RewardType RewardType = ::RewardType::None;  // for an accepted invite
    double RewardValue = 0;

    FIELDS(RewardCounter, RewardType, RewardValue)
};

struct InboxConfig {
    int RewardCounter = 0;

    FIELDS(RewardCounter)
};

struct EventConfig {
    int Interval = 0;

    FIELDS(Interval)
};

struct AffiliateConfig {
    double ConversionAmount = 0;  // per cent of a purchase that the backend is told

    FIELDS(ConversionAmount)
};

struct RewardData {
    RewardType Type = RewardType::None;
    std::string Name;
    int RewardValue = 0;
    bool Rewarded = false;
    bool OneTimeReward = false;

    FIELDS(Type, Name, RewardValue, Rewarded, OneTimeReward)
};

struct EventConfigItem {
    struct TargetQueryConfig {
        bool PageLiked = false;

        FIELDS(PageLiked)
    };

    std::string Id;
    std::string Name;
    std::string StartDate;
    std::string EndDate;
    TargetQueryConfig TargetQuery;  // the players it is for
    std::vector<std::string> Requirements;
    std::vector<RewardData> Rewards;
    bool Completed = false;

    FIELDS(Id, Name, StartDate, EndDate, TargetQuery, Requirements, Rewards, Completed)
};

ENUM(NewsType, None, Normal, Maintenance, Count = 2)

struct NewsDB {
    int Id = 0;
    std::string Title;
    NewsType Type = NewsType::None;
    std::string SubTitle;
    std::string Content;
    std::string CharImageName;
    std::string BackgroundImageName;
    bool ShowTimer = false;
    std::string TimerTitle;
    std::string Action;  // of its button, by name
    std::string StartTime;
    std::string EndTime;

    FIELDS(Id, Title, Type, SubTitle, Content, CharImageName, BackgroundImageName, ShowTimer, TimerTitle,
           Action, StartTime, EndTime)
};

struct TutorialDB {
    int Id = 0;
    std::string Name;
    std::string Description;
    std::string TriggerExpression;
    std::string TriggerTargetValue;
    std::string CompleteExpression;
    std::string CompleteTargetValue;
    std::string NextTutorial;
    bool IsEnabled = false;
    bool BreakCallback = false;

    FIELDS(Id, Name, Description, TriggerExpression, TriggerTargetValue, CompleteExpression,
           CompleteTargetValue, NextTutorial, IsEnabled, BreakCallback)
};

struct PopupPrioritiesDB {
    std::string Id;
    int Priority = 0;
    bool CanOverlap = false;
    bool WorldPositionStays = false;
    bool RearrangeChildToTop = false;
    int64_t BlockPopupsFor = 0;
    int Reoccurring = 0;
    bool IsEnabled = false;
    bool AllowOverlapped = false;
    std::string ShownInStateMenu = "all";

    FIELDS(Id, Priority, CanOverlap, WorldPositionStays, RearrangeChildToTop, BlockPopupsFor, Reoccurring,
           IsEnabled, AllowOverlapped, ShownInStateMenu)
};

// A guest is called by an adjective and a noun, of any two rows.
struct GuestNameDB {
    std::string Adjective;
    std::string Noun;

    FIELDS(Adjective, Noun)
};

struct LoadingScreenSubtitle {
    std::string Id;
    std::string Subtitle;
    std::string Image;
    bool IsEnabled = false;

    FIELDS(Id, Subtitle, Image, IsEnabled)
};

// ---- Languages

struct LanguageDB {
    std::string Code;
    std::string Name;
    std::string ResourceName;  // its file, which holds LanguageData

    FIELDS(Code, Name, ResourceName)
};

struct LanguageItem {
    std::string Key;
    std::string Value;

    FIELDS(Key, Value)
};
struct LanguageData {
    std::vector<LanguageItem> Items;

    FIELDS(Items)
};

// ---- Music

struct MusicAlbumDB {
    int Id = 0;
    std::string Name;
    std::string Description;
    std::string ImageName;
    double Price = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;

    FIELDS(Id, Name, Description, ImageName, Price, CurrencyType)
};

ENUM(MusicType, Sample, Full)

struct MusicDB {
    int Id = 0;
    std::string Artist;
    std::string Title;
    MusicType Type = MusicType::Sample;
    std::string ImageName;
    std::string MusicName;  // of the sound
    int MusicAlbumId = 0;

    FIELDS(Id, Artist, Title, Type, ImageName, MusicName, MusicAlbumId)
};
