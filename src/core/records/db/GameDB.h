/*
 * Gathers the content tables in one record that can be walked by member name. ReadGameTables goes
 * through the list in FIELDS and fills each member from the file of that name, so renaming a
 * member means renaming its file. The Add functions work on tables that are already filled and
 * append to them. Rows such as packs and discounts refer to other rows by id, and FindRow and
 * FindRows from Table.h resolve these ids.
 */
#pragma once

#include "core/records/Table.h"
#include "core/records/db/CharacterRows.h"
#include "core/records/db/ConfigRows.h"
#include "core/records/db/EconomyRows.h"
#include "core/records/db/LadderRows.h"
#include "core/records/db/LevelRows.h"
#include "core/records/db/StoryRows.h"

// The game's database: all content and tuning, in one document from the backend. Read it as
// G::GameDB().DB. Rows are in the document's order and shared by all who use them.
struct GameDB {
    // What G::GameDB().DB refers to, for records that look up others.
    static std::shared_ptr<GameDB>& Current();

    // The first seven members are single records, so their files hold one object; the Table
    // members after them are read from lists.
    PlayerDB Player;
    OnlineConfigDB OnlineConfig;
    QuestionDB Question;
    InviteConfig Invite;
    InboxConfig Inbox;
    EventConfig Event;
    AffiliateConfig Affiliate;
    Table<PlayerLevelDB> PlayerLevels;
    Table<StoryDB> Stories;
    Table<EpisodeDB> Episodes;
    Table<EpisodeUnlockPriceDB> EpisodeUnlockPrices;
    Table<ChapterDB> Chapters;
    Table<ChapterUnlockPriceDB> ChapterUnlockPrices;
    Table<ChapterChoiceDB> ChapterChoices;
    // Id is a number here, while GlobalRewards and GameItemBundles name it as text. Convert the
    // text before a search, as FindRow compares with == and would not compile for the two types.
    Table<RequirementTemplateDB> RequirementTemplates;
    // A template can span several rows with one Id. FindRows collects all its rewards; FindRow
    // would stop at the first.
    Table<RewardTemplateDB> RewardTemplates;
    Table<GlobalRewardDB> GlobalRewards;
    Table<GameItemBundleDB> GameItemBundles;
    // Each pack points both to its bundle, by GameItemBundleId, and to the shop item in it, by
    // GameItemId.
    Table<GameItemBundlePackDB> GameItemBundlePacks;
    Table<SubChapterDB> SubChapters;
    Table<SubChapterUnlockPriceDB> SubChapterUnlockPrices;
    Table<ChapterQuizDB> ChapterQuizList;
    Table<ChapterQuestionDB> ChapterQuestions;
    Table<ChapterQuestionAnswerDB> ChapterQuestionAnswers;
    Table<CharacterDB> Characters;
    Table<ChapterCharacterDB> ChapterCharacters;
    Table<CharacterCircleDB> CharacterCircles;
    Table<ExpressionDB> Expressions;
    Table<ExpressionPriceDB> ExpressionPrices;
    // Look these up with an expression's AssetName, not with its Id.
    Table<ExpressionOverloadsDB> ExpressionOverloads;
    Table<VoteDB> Votes;
    Table<VotingTicketDB> VotingTickets;
    // Once AddAllPeriode has run there is a row with Id 0, whose dates must not be taken for a
    // real period.
    Table<VotingPeriodeDB> VotingPeriodes;
    Table<GameItemDB> GameItems;
    Table<GameItemDiscountDB> GameItemDiscounts;
    Table<InventoryDB> Inventories;
    Table<TrophyDB> Trophies;
    Table<StoryBackgroundDB> StoryBackgrounds;
    Table<NewsDB> News;
    Table<LanguageDB> Languages;
    Table<TutorialDB> Tutorials;
    Table<ActiveItemDB> ActiveItems;
    Table<MusicAlbumDB> MusicAlbums;
    Table<MusicDB> Musics;
    Table<EventConfigItem> EventList;
    Table<AbilityDB> Abilities;
    // After AddCharacterAbilityLevels this also holds the very objects of DroneAbilityLevels and
    // CommanderAbilityLevels, so a change made through one table shows in the other.
    Table<AbilityLevelDB> AbilityLevels;
    Table<AbilityPriceDB> AbilityPrices;
    // Has the same row type as AbilityPrices, so the compiler does not notice when the two are
    // swapped.
    Table<AbilityPriceDB> AbilitySpeedUpPrices;
    Table<TechUpgradeLevelDB> TechUpgradeLevels;
    Table<TechUpgradeSpeedUpPriceDB> TechUpgradeSpeedUpPrices;
    Table<CommanderDB> Commanders;
    Table<CommanderAbilityLevelDB> CommanderAbilityLevels;
    Table<CommanderLevelDB> CommanderLevels;
    Table<DroneDB> Drones;
    Table<DroneAbilityLevelDB> DroneAbilityLevels;
    Table<DroneLevelDB> DroneLevels;
    // Level numbers start again in each chapter, so a search needs ChapterId as well as Level.
    Table<LevelMenuChallengeDB> LevelMenuChallenges;
    Table<LevelMenuChallengePassConditionDB> LevelMenuChallengePassConditions;
    Table<LevelMenuChallengeBonusRewardConditionDB> LevelMenuChallengeBonusRewardConditions;
    Table<StarRatingDB> StarRatings;
    Table<ChallengeObjectiveSettingDB> ChallengeObjectiveSettings;
    Table<BoosterDB> Boosters;
    Table<BoosterPriceDB> BoosterPrices;
    // One icon can have up to ten rows, for tones 0 to 9: ID 123 is icon 12 in tone 3.
    Table<AuraDB> Auras;
    Table<VivuzivShopItemDB> VivuzivShopItems;
    Table<GuestNameDB> GuestNames;
    Table<LoadingScreenSubtitle> LoadingScreenSubtitles;
    Table<ShardDB> Shards;
    Table<PlayerMissionDB> PlayerMissions;
    Table<AvailabilityRuleDB> AvailabilityRules;
    Table<PopupPrioritiesDB> PopupPriorities;

    // A member left out here is never read and keeps its default. One added here needs its file
    // too, or reading the tables throws.
    FIELDS(Player, OnlineConfig, Question, Invite, Inbox, Event, Affiliate, PlayerLevels, Stories, Episodes,
           EpisodeUnlockPrices, Chapters, ChapterUnlockPrices, ChapterChoices, RequirementTemplates,
           RewardTemplates, GlobalRewards, GameItemBundles, GameItemBundlePacks, SubChapters,
           SubChapterUnlockPrices, ChapterQuizList, ChapterQuestions, ChapterQuestionAnswers, Characters,
           ChapterCharacters, CharacterCircles, Expressions, ExpressionPrices, ExpressionOverloads, Votes,
           VotingTickets, VotingPeriodes, GameItems, GameItemDiscounts, Inventories, Trophies,
           StoryBackgrounds, News, Languages, Tutorials, ActiveItems, MusicAlbums, Musics, EventList,
           Abilities, AbilityLevels, AbilityPrices, AbilitySpeedUpPrices, TechUpgradeLevels,
           TechUpgradeSpeedUpPrices, Commanders, CommanderAbilityLevels, CommanderLevels, Drones,
           DroneAbilityLevels, DroneLevels, LevelMenuChallenges, LevelMenuChallengePassConditions,
           LevelMenuChallengeBonusRewardConditions, StarRatings, ChallengeObjectiveSettings, Boosters,
           BoosterPrices, Auras, VivuzivShopItems, GuestNames, LoadingScreenSubtitles, Shards, PlayerMissions,
           AvailabilityRules, PopupPriorities)

    // The rows that engines add when they start. Each comes once, however often they start again.
    void AddCharacterAbilityLevels();  // of drones, then commanders, to AbilityLevels
    void AddAllPeriode();              // for votes outside of all dated periods

    std::string ToString() const;  // a few tables only, for log lines
};

// Described once, in the .cpp: it takes the compiler many seconds.
extern template const TypeInfo& TypeOf<GameDB>();
extern template const RecordInfo& RecordOf<GameDB>();
