/*
 * Finds the rows of the player's save by key, makes those that are missing, and decides between
 * two saves of one player. Nearly all getters hand their table, key member and key to GetOrCreate,
 * so merely asking can add a row that is then saved; GetChestRewardSave and
 * GetChapterChoiceHistorySaveList add none. CountPlayed gives IsAheadOf its measure, while
 * receipts travel separately through MissingReceipts and MergeReceipts, so whichever save wins can
 * take over those of the other. SetKeyValue builds on GetKeyValue and can count as well as store.
 */
#include "core/records/save/UserData.h"

#include <set>
#include <string_view>

#include "core/records/db/GameDB.h"
#include "core/records/save/GetOrCreate.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Utf8.h"

namespace {

// A key that is found in any case of letters, and kept as it was given.
struct AnyCase {
    // A reference, so the wrapper must not outlive the string; here it is made for a single call.
    const std::string& text;

    // Lets a new row take the key as a plain string, in the spelling of the first request.
    operator const std::string&() const { return text; }
    // Puts the stored key on the left, and is found because AnyCase is one of the operands.
    friend bool operator==(const std::string& stored, const AnyCase& key) {
        return Utf8::EqualsIgnoreCase(stored, key.text);
    }
};

// Votes are numbered. Those from saves that had no numbers yet receive one when they are passed.
template <class Vote, class... Keys>
std::shared_ptr<Vote> GetOrCreateVote(Table<Vote>& votes, const Keys&... keys) {
    // Taken before a row may be added, so with three votes present a new one becomes "4". Votes
    // that already have an Id keep it.
    size_t number = votes.size() + 1;
    std::shared_ptr<Vote> found = GetOrCreate(votes, keys...);
    for (const std::shared_ptr<Vote>& vote : votes) {
        if (vote->Id.empty()) vote->Id = std::to_string(number);
        if (vote == found) break;
    }
    return found;
}

}  // namespace

// ---- Two saves of one player

// First what was won and read, then what came in and was paid in all currencies. All of it only grows, and
// none of it by time alone, as rewarded ads and free keys do.
static std::pair<double, double> CountPlayed(const UserData& save) {
    double played = save.Player.TotalExp, traded = 0;
    for (const auto& row : save.StatisticSaveList) {
        const std::string& key = row->Key;
        if (key == UserData::LinesRead) played += row->Value;
        // "NumOfKeyUsed" would count here, "NumOfFreeKeyReceived" would not, although it names an
        // amount as well.
        bool isAmount = key.find("Received") != key.npos || key.find("Used") != key.npos;
        bool isByTime = key.starts_with("NumOfFreeKey") || key.starts_with("NumOfAdvertisement");
        if (key.starts_with("NumOf") && isAmount && !isByTime) traded += row->Value;
    }
    return {played, traded};
}

bool UserData::IsAheadOf(const UserData& other) const {
    // Pairs compare by their first part, and by the second only when the first is equal: {120, 5}
    // is ahead of {100, 900}, and {100, 8} of {100, 5}. Of two equal saves neither is ahead, so
    // the caller's order decides nothing here.
    return CountPlayed(*this) > CountPlayed(other);
}

bool UserData::HasReceived(const std::string& id) const {
    // Both lists count, so a receipt that was merged but is still due is recognised too.
    return FindRow(Player.Receipts, &ReceiptSave::Id, id) ||
           FindRow(Player.DueReceipts, &ReceiptSave::Id, id);
}

Table<ReceiptSave> UserData::MissingReceipts(const UserData& other) const {
    // Holds views into the receipts' own Id strings, which stay in place because the tables hold
    // the receipts by pointer and nothing changes them during the call.
    std::set<std::string_view> known;  // a search for each would take seconds for some 50'000
    for (const Table<ReceiptSave>* mine : {&Player.Receipts, &Player.DueReceipts})
        for (const std::shared_ptr<ReceiptSave>& receipt : *mine) known.insert(receipt->Id);
    // Receives pointers, not copies: after MergeReceipts both saves hold the same receipt objects,
    // and a change to one shows in the other.
    Table<ReceiptSave> missing;
    for (const Table<ReceiptSave>* theirs : {&other.Player.Receipts, &other.Player.DueReceipts})
        for (const std::shared_ptr<ReceiptSave>& receipt : *theirs)
            if (!known.contains(receipt->Id)) missing.push_back(receipt);
    return missing;
}

void UserData::MergeReceipts(const UserData& other) {
    // What is missing goes to the due list, even if the other save had it among its settled
    // Receipts. A second merge with the same save adds nothing, since MissingReceipts looks in the
    // due list as well. Its result is a table of its own, so the loop doesn't walk the list it
    // extends.
    for (const std::shared_ptr<ReceiptSave>& receipt : MissingReceipts(other))
        Player.DueReceipts.push_back(receipt);
}

// ---- Stories

std::shared_ptr<StorySave> UserData::GetStorySave(int id) {
    return GetOrCreate(Stories, &StorySave::Id, id);
}

std::shared_ptr<EpisodeSave> UserData::GetEpisodeSave(int id) {
    return GetOrCreate(Episodes, &EpisodeSave::Id, id);
}

std::shared_ptr<ChapterSave> UserData::GetChapterSave(int id) {
    return GetOrCreate(Chapters, &ChapterSave::Id, id);
}

std::shared_ptr<SubChapterSave> UserData::GetSubChapterSave(int id) {
    return GetOrCreate(SubChapters, &SubChapterSave::Id, id);
}

std::shared_ptr<ChapterChoiceSave> UserData::GetChapterChoiceSave(int choiceNumber, int subChapterId) {
    // Both keys must match. They stand in the reverse order of the parameters, each next to its
    // own member.
    return GetOrCreate(ChapterChoices, &ChapterChoiceSave::SubChapterId, subChapterId,
                       &ChapterChoiceSave::ChoiceNumber, choiceNumber);
}

std::shared_ptr<KeldDialogueSave> UserData::GetKeldDialogueSave(const std::string& id, int choiceNumber) {
    return GetOrCreate(KeldDialogues, &KeldDialogueSave::Id, id, &KeldDialogueSave::ChoiceNumber,
                       choiceNumber);
}

std::shared_ptr<ChapterQuizSave> UserData::GetChapterQuizSave(int id) {
    return GetOrCreate(ChapterQuizList, &ChapterQuizSave::Id, id);
}

std::shared_ptr<ChapterQuestionSave> UserData::GetChapterQuestionSave(int id) {
    return GetOrCreate(ChapterQuestions, &ChapterQuestionSave::Id, id);
}

std::shared_ptr<ChapterQuestionAnswerSave> UserData::GetChapterQuestionAnswerSave(int id) {
    return GetOrCreate(ChapterQuestionAnswers, &ChapterQuestionAnswerSave::Id, id);
}

std::shared_ptr<ShardSave> UserData::GetShardSave(int id) {
    return GetOrCreate(Shards, &ShardSave::Id, id);
}

std::shared_ptr<ShardSave> UserData::GetShardSaveByFilename(const std::string& fileName) {
    // File names are known only to the database, so they are turned into an id there first. An
    // unknown name returns before GetShardSave and leaves no row behind.
    auto shard = FindRow(GameDB::Current()->Shards, &ShardDB::FileName, fileName);
    return shard ? GetShardSave(shard->Id) : nullptr;
}

std::shared_ptr<EasterEggSave> UserData::GetEasterEggSave(const std::string& code, EasterEggType type) {
    // GetOrCreate doesn't tell whether it made the row, but the table's growth does. Only a new
    // egg takes the type and name: after "Abc", a request for "ABC" finds the same row, still
    // named "Abc", whatever type is passed.
    size_t known = EasterEggs.size();
    std::shared_ptr<EasterEggSave> egg = GetOrCreate(EasterEggs, &EasterEggSave::Code, AnyCase{code});
    if (EasterEggs.size() > known) {
        egg->Type = type;
        egg->Name = code;
    }
    return egg;
}

// ---- The choices made

std::shared_ptr<ChapterChoiceHistorySave> UserData::GetChapterChoiceHistorySave() {
    // Normally the next number in line. With records 1, 2 and 3, of which 1 was removed, the size
    // gives 3, which is taken, and the loop goes on to 4.
    int id = int(ChapterChoiceHistories.size()) + 1;
    // Records are removed as well, so a later one can have this number already.
    while (FindRow(ChapterChoiceHistories, &ChapterChoiceHistorySave::Id, id)) ++id;
    // No row has this id any more, so this is certain to make one.
    return GetOrCreate(ChapterChoiceHistories, &ChapterChoiceHistorySave::Id, id);
}

std::shared_ptr<ChapterChoiceHistorySave> UserData::GetChapterChoiceHistorySave(int id) {
    auto found = FindRow(ChapterChoiceHistories, &ChapterChoiceHistorySave::Id, id);
    // The new record doesn't take the id asked for: with records 1 to 3, a request for 9 gives
    // record 4. Callers have to read the Id back.
    return found ? found : GetChapterChoiceHistorySave();
}

void UserData::RemoveChapterChoiceHistorySave(const std::shared_ptr<ChapterChoiceHistorySave>& record) {
    // Compares pointers, not contents, so a copy with equal fields removes nothing. Whoever still
    // holds the pointer keeps the record alive, but it is no longer part of the save.
    std::erase(ChapterChoiceHistories, record);
}

Table<ChapterChoiceHistorySave> UserData::GetChapterChoiceHistorySaveList(int chapterId,
                                                                          int playNumber) const {
    // The play number keeps the choices of a repeated chapter apart from those of earlier plays.
    return FindRows(ChapterChoiceHistories, &ChapterChoiceHistorySave::ChapterId, chapterId,
                    &ChapterChoiceHistorySave::PlayNumber, playNumber);
}

// ---- Characters and collections

std::shared_ptr<CharacterSave> UserData::GetCharacterSave(int id) {
    return GetOrCreate(Characters, &CharacterSave::Id, id);
}

std::shared_ptr<ExpressionSave> UserData::GetExpressionSave(const std::string& id) {
    return GetOrCreate(Expressions, &ExpressionSave::Id, id);
}

std::shared_ptr<VotingTicketSave> UserData::GetVotingTicketSave(int id) {
    return GetOrCreate(VotingTickets, &VotingTicketSave::Id, id);
}

std::shared_ptr<CharacterVoteSave> UserData::GetCharacterVoteSave(int characterId, int voteId, int periodId) {
    // All three keys must match, so the same character has a separate vote in each period.
    return GetOrCreateVote(CharacterVotes, &CharacterVoteSave::CharacterId, characterId,
                           &CharacterVoteSave::VoteId, voteId, &CharacterVoteSave::VotingPeriodeId, periodId);
}

std::shared_ptr<ChapterCharacterVoteSave> UserData::GetChapterCharacterVoteSave(int characterId,
                                                                                int chapterId) {
    return GetOrCreateVote(ChapterCharacterVotes, &ChapterCharacterVoteSave::CharacterId, characterId,
                           &ChapterCharacterVoteSave::ChapterId, chapterId);
}

std::shared_ptr<InventorySave> UserData::GetInventorySave(int id) {
    return GetOrCreate(Inventories, &InventorySave::Id, id);
}

std::shared_ptr<TrophySave> UserData::GetTrophySave(int id) {
    return GetOrCreate(Trophies, &TrophySave::Id, id);
}

// ---- Shop, rewards and missions

std::shared_ptr<GlobalRewardSave> UserData::GetGlobalRewardSave(int id) {
    return GetOrCreate(GlobalRewards, &GlobalRewardSave::Id, id);
}

std::shared_ptr<GameItemSave> UserData::GetGameItemSave(int id) {
    return GetOrCreate(GameItems, &GameItemSave::ID, id);
}

std::shared_ptr<GameItemBundleSave> UserData::GetGameItemBundleSave(int id) {
    return GetOrCreate(GameItemBundle, &GameItemBundleSave::ID, id);
}

std::shared_ptr<GameItemBundlePackSave> UserData::GetGameItemBundlePackSave(int id) {
    return GetOrCreate(GameItemBundlePacks, &GameItemBundlePackSave::ID, id);
}

std::shared_ptr<PlayerMissionSave> UserData::GetPlayerMissionSave(int id) {
    return GetOrCreate(PlayerMissionSaves, &PlayerMissionSave::Id, id);
}

std::shared_ptr<ChestRewardSave> UserData::GetChestRewardSave(int) const {
    // The id is ignored, and an empty table stays empty, so callers must check for null.
    return ChestRewardSaves.empty() ? nullptr : ChestRewardSaves.front();
}

// ---- Hidden-object levels

std::shared_ptr<LevelMenuChallengeSave> UserData::GetLevelMenuChallengeSave(int chapterId, int level) {
    // Level 0 stands for the first level, so 0 and 1 share one row.
    return GetOrCreate(LevelMenuChallengeSaves, &LevelMenuChallengeSave::ChapterId, chapterId,
                       &LevelMenuChallengeSave::Level, level == 0 ? 1 : level);
}

std::shared_ptr<ActiveItemSave> UserData::GetActiveItemSave(int id) {
    return GetOrCreate(ActiveItems, &ActiveItemSave::Id, id);
}

std::shared_ptr<AbilitySave> UserData::GetAbilitySave(const std::string& id) {
    return GetOrCreate(Abilities, &AbilitySave::ID, id);
}

std::shared_ptr<CommanderSave> UserData::GetCommanderSave(int id) {
    return GetOrCreate(Commanders, &CommanderSave::ID, id);
}

std::shared_ptr<DroneSave> UserData::GetDroneSave(int id) {
    return GetOrCreate(Drones, &DroneSave::ID, id);
}

std::shared_ptr<BoosterSave> UserData::GetBoosterSave(BoosterType type) {
    // Stored by name, so the enumeration's values can be reordered without harm to saves, while
    // renaming one would leave its old row unfound.
    return GetOrCreate(Boosters, &BoosterSave::BoosterType, EnumName(type));
}

std::shared_ptr<TechUpgradeTypeSave> UserData::GetTechUpgrade(const std::string& type) {
    return GetOrCreate(TechUpgradeLevelSaves, &TechUpgradeTypeSave::TechUpgradeType, type);
}

// ---- Music, news, tutorials, popups and statistics

std::shared_ptr<MusicAlbumSave> UserData::GetMusicAlbumSave(int id) {
    return GetOrCreate(MusicAlbums, &MusicAlbumSave::Id, id);
}

std::shared_ptr<MusicSave> UserData::GetMusicSave(int id) {
    return GetOrCreate(Musics, &MusicSave::Id, id);
}

std::shared_ptr<NewsSave> UserData::GetNewsSave(int id) {
    return GetOrCreate(News, &NewsSave::Id, id);
}

std::shared_ptr<TutorialSave> UserData::GetTutorialSave(const TutorialDB& tutorial) {
    for (const std::shared_ptr<TutorialSave>& save : Tutorials) {
        // A row from an old save has an Id but no name. It is given the name before the comparison
        // below, so it matches at once, and from then on the name alone finds it, even if the
        // database numbers the tutorial differently.
        if (save->Name.empty() && save->Id == tutorial.Id) save->Name = tutorial.Name;
        if (save->Name == tutorial.Name) return save;
    }
    return GetOrCreate(Tutorials, &TutorialSave::Name, tutorial.Name);
}

std::shared_ptr<PopupPrioritySave> UserData::GetPopupPrioritySaveByID(const std::string& id) {
    return GetOrCreate(PopupPriorities, &PopupPrioritySave::ID, id);
}

std::shared_ptr<StatisticSave> UserData::GetStatisticSave(const std::string& key) {
    // "Wins" and "wins" are one statistic, under the spelling that came first.
    return GetOrCreate(StatisticSaveList, &StatisticSave::Key, AnyCase{key});
}

std::shared_ptr<QuizHelpItemSave> QuestionSave::GetQuizHelpItemSave(HelpItemType type) {
    return GetOrCreate(HelpItems, &QuizHelpItemSave::Type, type);
}

// ---- What dialogues remember

std::shared_ptr<KeyValuePairSave> UserData::GetKeyValue(const std::string& key) {
    return GetOrCreate(KVPs, &KeyValuePairSave::key, key);
}

void UserData::SetKeyValue(const std::string& key, const std::string& value) {
    // The reference outlives the returned pointer because the table holds the row too.
    std::string& stored = GetKeyValue(key)->value;
    // A leading sign always means a change, so "-5" can't be stored outright: it takes 5 from what
    // is there. Any other text, even an empty one, replaces the value.
    if (!value.starts_with('+') && !value.starts_with('-')) {
        stored = value;
        return;
    }
    // Unsigned, because a sum beyond the range of int goes round.
    auto present = unsigned(ParseInt(stored).value_or(0));
    // What isn't a number counts as 0 on either side: "+1" on a stored "yes" gives "1", and "-5"
    // on "12" gives "7".
    auto change = unsigned(ParseInt(std::string_view(value).substr(1)).value_or(0));
    // The way back to int restores negative results: 0 - 5 becomes "-5", and 2147483647 + 1
    // becomes "-2147483648".
    stored = std::to_string(int(value[0] == '+' ? present + change : present - change));
}

void UserData::SetKeyValues(const std::vector<std::pair<std::string, std::string>>& values) {
    // In the given order, so a key may occur twice: "3" followed by "+2" leaves "5".
    for (const auto& [key, value] : values) SetKeyValue(key, value);
}

// The header declares these two extern, so other sources rely on the instantiation here and
// wouldn't link without it.
template const TypeInfo& TypeOf<UserData>();
template const RecordInfo& RecordOf<UserData>();
