#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "core/records/BoosterType.h"
#include "core/records/Table.h"
#include "core/records/save/CharacterSaves.h"
#include "core/records/save/EconomySaves.h"
#include "core/records/save/LevelMenuChallengeSave.h"
#include "core/records/save/LevelSaves.h"
#include "core/records/save/PlayerSaves.h"
#include "core/records/save/ServiceSaves.h"
#include "core/records/save/StorySaves.h"

struct TutorialDB;

// The player's whole save. Ask for a row by its key: when there is none yet, it is made and saved from then
// on. Rows never move, so keep the pointer.
struct UserData {
    PlayerSave Player;
    UserSave User;
    QuestionSave Question;
    Table<StorySave> Stories;
    Table<EpisodeSave> Episodes;
    Table<ChapterSave> Chapters;
    Table<ChapterChoiceSave> ChapterChoices;
    Table<ChapterChoiceHistorySave> ChapterChoiceHistories;
    Table<GlobalRewardSave> GlobalRewards;
    Table<GameItemSave> GameItems;
    Table<GameItemBundleSave> GameItemBundle;
    Table<GameItemBundlePackSave> GameItemBundlePacks;
    Table<SubChapterSave> SubChapters;
    Table<CharacterSave> Characters;
    Table<VotingTicketSave> VotingTickets;
    Table<CharacterVoteSave> CharacterVotes;
    Table<ChapterCharacterVoteSave> ChapterCharacterVotes;
    Table<ChapterQuizSave> ChapterQuizList;
    Table<ChapterQuestionSave> ChapterQuestions;
    Table<ChapterQuestionAnswerSave> ChapterQuestionAnswers;
    Table<ExpressionSave> Expressions;
    Table<StatisticSave> StatisticSaveList;
    Table<InventorySave> Inventories;
    Table<KeldDialogueSave> KeldDialogues;
    Table<TrophySave> Trophies;
    Table<NewsSave> News;
    Table<TutorialSave> Tutorials;
    Table<ActiveItemSave> ActiveItems;
    Table<MusicAlbumSave> MusicAlbums;
    Table<MusicSave> Musics;
    Table<EasterEggSave> EasterEggs;
    Table<AbilitySave> Abilities;
    Table<CommanderSave> Commanders;
    Table<DroneSave> Drones;
    Table<LevelMenuChallengeSave> LevelMenuChallengeSaves;
    Table<BoosterSave> Boosters;
    Table<ChestRewardSave> ChestRewardSaves;
    Table<KeyValuePairSave> KVPs;
    Table<TechUpgradeTypeSave> TechUpgradeLevelSaves;
    Table<PlayerMissionSave> PlayerMissionSaves;
    Table<ShardSave> Shards;
    Table<PopupPrioritySave> PopupPriorities;
    ::ConveyorBeltSave ConveyorBeltSave;
    std::string History;

    FIELDS(Player, User, Question, Stories, Episodes, Chapters, ChapterChoices, ChapterChoiceHistories,
           GlobalRewards, GameItems, GameItemBundle, GameItemBundlePacks, SubChapters, Characters,
           VotingTickets, CharacterVotes, ChapterCharacterVotes, ChapterQuizList, ChapterQuestions,
           ChapterQuestionAnswers, Expressions, StatisticSaveList, Inventories, KeldDialogues, Trophies, News,
           Tutorials, ActiveItems, MusicAlbums, Musics, EasterEggs, Abilities, Commanders, Drones,
           LevelMenuChallengeSaves, Boosters, ChestRewardSaves, KVPs, TechUpgradeLevelSaves,
           PlayerMissionSaves, Shards, PopupPriorities, ConveyorBeltSave, History)

    // Whether more was played in this one, of two saves of the same player: the one that wins a conflict.
    bool IsAheadOf(const UserData& other) const;
    static constexpr const char* LinesRead = "LinesRead";  // a statistic, of all stories

    bool HasReceived(const std::string& receipt) const;  // what it is for
    // Of another save of the same player: what only that one has, and what is due here once it is merged.
    Table<ReceiptSave> MissingReceipts(const UserData& other) const;
    void MergeReceipts(const UserData& other);

    // Stories
    std::shared_ptr<StorySave> GetStorySave(int id);
    std::shared_ptr<EpisodeSave> GetEpisodeSave(int id);
    std::shared_ptr<ChapterSave> GetChapterSave(int id);
    std::shared_ptr<SubChapterSave> GetSubChapterSave(int id);
    std::shared_ptr<ChapterChoiceSave> GetChapterChoiceSave(int choiceNumber, int subChapterId);
    std::shared_ptr<KeldDialogueSave> GetKeldDialogueSave(const std::string& id, int choiceNumber);
    std::shared_ptr<ChapterQuizSave> GetChapterQuizSave(int id);
    std::shared_ptr<ChapterQuestionSave> GetChapterQuestionSave(int id);
    std::shared_ptr<ChapterQuestionAnswerSave> GetChapterQuestionAnswerSave(int id);
    std::shared_ptr<ShardSave> GetShardSave(int id);
    // Null when the database has no such shard.
    std::shared_ptr<ShardSave> GetShardSaveByFilename(const std::string& fileName);
    std::shared_ptr<EasterEggSave> GetEasterEggSave(const std::string& code, EasterEggType type);

    // The choices made, in their order
    std::shared_ptr<ChapterChoiceHistorySave> GetChapterChoiceHistorySave();  // always a new one
    // Or a new one, which then has an id of its own
    std::shared_ptr<ChapterChoiceHistorySave> GetChapterChoiceHistorySave(int id);
    void RemoveChapterChoiceHistorySave(const std::shared_ptr<ChapterChoiceHistorySave>& record);
    Table<ChapterChoiceHistorySave> GetChapterChoiceHistorySaveList(int chapterId, int playNumber) const;

    // Characters and collections
    std::shared_ptr<CharacterSave> GetCharacterSave(int id);
    std::shared_ptr<ExpressionSave> GetExpressionSave(const std::string& id);
    std::shared_ptr<VotingTicketSave> GetVotingTicketSave(int id);
    std::shared_ptr<CharacterVoteSave> GetCharacterVoteSave(int characterId, int voteId, int periodId);
    std::shared_ptr<ChapterCharacterVoteSave> GetChapterCharacterVoteSave(int characterId, int chapterId);
    std::shared_ptr<InventorySave> GetInventorySave(int id);
    std::shared_ptr<TrophySave> GetTrophySave(int id);

    // Shop, rewards and missions
    std::shared_ptr<GlobalRewardSave> GetGlobalRewardSave(int id);
    std::shared_ptr<GameItemSave> GetGameItemSave(int id);
    std::shared_ptr<GameItemBundleSave> GetGameItemBundleSave(int id);
    std::shared_ptr<GameItemBundlePackSave> GetGameItemBundlePackSave(int id);
    std::shared_ptr<PlayerMissionSave> GetPlayerMissionSave(int id);
    std::shared_ptr<ChestRewardSave> GetChestRewardSave(int) const;  // always the first; may be null

    // Hidden-object levels
    std::shared_ptr<LevelMenuChallengeSave> GetLevelMenuChallengeSave(int chapterId, int level);
    // The latest that can be played (core/records/Ladder.cpp).
    std::shared_ptr<LevelMenuChallengeSave> GetLatestLevel(int chapterId);
    std::shared_ptr<ActiveItemSave> GetActiveItemSave(int id);
    std::shared_ptr<AbilitySave> GetAbilitySave(const std::string& id);
    std::shared_ptr<CommanderSave> GetCommanderSave(int id);
    std::shared_ptr<DroneSave> GetDroneSave(int id);
    std::shared_ptr<BoosterSave> GetBoosterSave(BoosterType type);
    std::shared_ptr<TechUpgradeTypeSave> GetTechUpgrade(const std::string& type);

    // Music, news, tutorials, popups and statistics
    std::shared_ptr<MusicAlbumSave> GetMusicAlbumSave(int id);
    std::shared_ptr<MusicSave> GetMusicSave(int id);
    std::shared_ptr<NewsSave> GetNewsSave(int id);
    std::shared_ptr<TutorialSave> GetTutorialSave(const TutorialDB& tutorial);
    std::shared_ptr<PopupPrioritySave> GetPopupPrioritySaveByID(const std::string& id);
    std::shared_ptr<StatisticSave> GetStatisticSave(const std::string& key);  // in any case of letters

    // What dialogues remember. Setting "+5" or "-5" counts on from the present value.
    std::shared_ptr<KeyValuePairSave> GetKeyValue(const std::string& key);
    void SetKeyValue(const std::string& key, const std::string& value);
    void SetKeyValues(const std::vector<std::pair<std::string, std::string>>& values);
};

// Described once, in the .cpp: it takes the compiler many seconds.
extern template const TypeInfo& TypeOf<UserData>();
extern template const RecordInfo& RecordOf<UserData>();
