/*
 * Checks the getters of UserData, which look up a saved row by its key and make it if there is
 * none. One table covers the getters with the same checks for identity and for finding rows again
 * after a round trip through JSON. The later tests take up single rules: how keys are compared and
 * numbered, how rows of old saves are completed, how remembered values are counted, and what stays
 * out of the saved text.
 */
#include <gtest/gtest.h>

#include "core/records/db/ConfigRows.h"
#include "core/records/save/UserData.h"
#include "platform/reflect/Json.h"

namespace {

using Row = std::shared_ptr<void>;

// Gets the row of one kind by a key made from a small number.
struct Accessor {
    const char* name;
    // A plain function pointer is enough, since the lambdas capture nothing. Row forgets the type
    // but keeps the address, so rows of all kinds can be compared for being the same object.
    Row (*get)(UserData& user, int key);
};

// Makes distinct keys for the getters that take text.
std::string Text(int key) {
    return "key" + std::to_string(key);
}

// A getter with several parts in its key has one entry per part, with the others held fixed. If it
// ignored a part, keys 1 and 2 would give the same row, and the entry named after that part would
// fail. A new getter should get its entries here.
const Accessor accessors[] = {
    {"story", [](UserData& user, int key) -> Row { return user.GetStorySave(key); }},
    {"episode", [](UserData& user, int key) -> Row { return user.GetEpisodeSave(key); }},
    {"chapter", [](UserData& user, int key) -> Row { return user.GetChapterSave(key); }},
    {"sub-chapter", [](UserData& user, int key) -> Row { return user.GetSubChapterSave(key); }},
    {"choice by number", [](UserData& user, int key) -> Row { return user.GetChapterChoiceSave(key, 5); }},
    {"choice by place", [](UserData& user, int key) -> Row { return user.GetChapterChoiceSave(5, key); }},
    {"dialogue", [](UserData& user, int key) -> Row { return user.GetKeldDialogueSave(Text(key), 5); }},
    {"dialogue by number", [](UserData& user, int key) -> Row { return user.GetKeldDialogueSave("a", key); }},
    {"quiz", [](UserData& user, int key) -> Row { return user.GetChapterQuizSave(key); }},
    {"question", [](UserData& user, int key) -> Row { return user.GetChapterQuestionSave(key); }},
    {"answer", [](UserData& user, int key) -> Row { return user.GetChapterQuestionAnswerSave(key); }},
    {"shard", [](UserData& user, int key) -> Row { return user.GetShardSave(key); }},
    {"easter egg",
     [](UserData& user, int key) -> Row { return user.GetEasterEggSave(Text(key), EasterEggType::Share); }},
    {"character", [](UserData& user, int key) -> Row { return user.GetCharacterSave(key); }},
    {"portrait", [](UserData& user, int key) -> Row { return user.GetExpressionSave(Text(key)); }},
    {"voting ticket", [](UserData& user, int key) -> Row { return user.GetVotingTicketSave(key); }},
    {"vote by character",
     [](UserData& user, int key) -> Row { return user.GetCharacterVoteSave(key, 5, 6); }},
    {"vote by vote", [](UserData& user, int key) -> Row { return user.GetCharacterVoteSave(5, key, 6); }},
    {"vote by period", [](UserData& user, int key) -> Row { return user.GetCharacterVoteSave(5, 6, key); }},
    {"chapter vote", [](UserData& user, int key) -> Row { return user.GetChapterCharacterVoteSave(key, 5); }},
    {"vote by chapter",
     [](UserData& user, int key) -> Row { return user.GetChapterCharacterVoteSave(5, key); }},
    {"icon", [](UserData& user, int key) -> Row { return user.GetInventorySave(key); }},
    {"trophy", [](UserData& user, int key) -> Row { return user.GetTrophySave(key); }},
    {"global reward", [](UserData& user, int key) -> Row { return user.GetGlobalRewardSave(key); }},
    {"shop item", [](UserData& user, int key) -> Row { return user.GetGameItemSave(key); }},
    {"bundle", [](UserData& user, int key) -> Row { return user.GetGameItemBundleSave(key); }},
    {"bundle pack", [](UserData& user, int key) -> Row { return user.GetGameItemBundlePackSave(key); }},
    {"mission", [](UserData& user, int key) -> Row { return user.GetPlayerMissionSave(key); }},
    {"level", [](UserData& user, int key) -> Row { return user.GetLevelMenuChallengeSave(5, key); }},
    {"level by chapter",
     [](UserData& user, int key) -> Row { return user.GetLevelMenuChallengeSave(key, 5); }},
    {"active item", [](UserData& user, int key) -> Row { return user.GetActiveItemSave(key); }},
    {"ability", [](UserData& user, int key) -> Row { return user.GetAbilitySave(Text(key)); }},
    {"commander", [](UserData& user, int key) -> Row { return user.GetCommanderSave(key); }},
    {"drone", [](UserData& user, int key) -> Row { return user.GetDroneSave(key); }},
    {"booster", [](UserData& user, int key) -> Row { return user.GetBoosterSave(BoosterType(key)); }},
    {"tech upgrade", [](UserData& user, int key) -> Row { return user.GetTechUpgrade(Text(key)); }},
    {"album", [](UserData& user, int key) -> Row { return user.GetMusicAlbumSave(key); }},
    {"music", [](UserData& user, int key) -> Row { return user.GetMusicSave(key); }},
    {"news", [](UserData& user, int key) -> Row { return user.GetNewsSave(key); }},
    {"tutorial",
     [](UserData& user, int key) -> Row { return user.GetTutorialSave({.Id = key, .Name = Text(key)}); }},
    {"popup", [](UserData& user, int key) -> Row { return user.GetPopupPrioritySaveByID(Text(key)); }},
    {"statistic", [](UserData& user, int key) -> Row { return user.GetStatisticSave(Text(key)); }},
    {"key and value", [](UserData& user, int key) -> Row { return user.GetKeyValue(Text(key)); }},
    {"quiz help",
     [](UserData& user, int key) -> Row { return user.Question.GetQuizHelpItemSave(HelpItemType(key)); }},
};

}  // namespace

TEST(UserData, MakesEachRowOnceAndFindsItAfterSaving) {
    for (const Accessor& accessor : accessors) {
        SCOPED_TRACE(accessor.name);
        // Starts afresh for each getter, so the saved text holds just the rows made by this one.
        UserData user;
        Row first = accessor.get(user, 1), second = accessor.get(user, 2);
        EXPECT_NE(first, second);
        // Asks again after the second row was added, as adding must neither replace nor hide the
        // first.
        EXPECT_EQ(accessor.get(user, 1), first);
        EXPECT_EQ(accessor.get(user, 2), second);

        std::string saved = WriteJson(user);
        auto loaded = ReadJson<UserData>(saved);
        // Asks in the opposite order on purpose. If a row were not found after loading, for
        // example because its key is not saved, the getter would add another one and the text
        // written below would differ.
        accessor.get(loaded, 2);
        accessor.get(loaded, 1);
        EXPECT_EQ(WriteJson(loaded), saved);
    }
}

TEST(UserData, IgnoresCaseOnlyForStatisticsAndEasterEggs) {
    UserData user;
    auto statistic = user.GetStatisticSave("GamesWon");
    EXPECT_EQ(user.GetStatisticSave("gameswon"), statistic);
    // The first spelling is kept; asking with another one finds the row but does not rename it.
    EXPECT_EQ(statistic->Key, "GamesWon");
    auto egg = user.GetEasterEggSave("Owl", EasterEggType::ChapterQuote);
    // The type is not part of the key: the egg is found although another type is asked for, and it
    // keeps the type it was made with.
    EXPECT_EQ(user.GetEasterEggSave("OWL", EasterEggType::Share), egg);
    EXPECT_EQ(egg->Type, EasterEggType::ChapterQuote);
    EXPECT_EQ(egg->Name, "Owl");
    EXPECT_NE(user.GetKeyValue("door"), user.GetKeyValue("Door"));
    EXPECT_NE(user.GetExpressionSave("a1"), user.GetExpressionSave("A1"));
}

TEST(UserData, CountsLevelZeroAsTheFirst) {
    UserData user;
    // Level 0 is turned into 1 before the search, so both numbers lead to one row instead of two.
    EXPECT_EQ(user.GetLevelMenuChallengeSave(7, 0)->Level, 1);
    EXPECT_EQ(user.GetLevelMenuChallengeSave(7, 1), user.GetLevelMenuChallengeSave(7, 0));
}

TEST(UserData, NeverGivesTwoChoicesTheSameNumber) {
    UserData user;
    // Without a number the getter always makes a new row.
    for (int id = 1; id <= 3; ++id) EXPECT_EQ(user.GetChapterChoiceHistorySave()->Id, id);
    // There is no row 7, so a new one is made. It takes the next free number, 4, and not the one
    // asked for.
    EXPECT_EQ(user.GetChapterChoiceHistorySave(7)->Id, 4);

    user.RemoveChapterChoiceHistorySave(user.GetChapterChoiceHistorySave(1));
    // Three rows are left, so a number taken from their count would be 4 again and clash with the
    // last one. It has to follow the highest number instead.
    EXPECT_EQ(user.GetChapterChoiceHistorySave()->Id, 5);
    // Four were made, one was removed and one was added.
    EXPECT_EQ(user.ChapterChoiceHistories.size(), 4u);
}

TEST(UserData, ListsTheChoicesOfOnePlay) {
    UserData user;
    const int plays[][2] = {{1, 1}, {1, 2}, {2, 1}, {1, 1}};  // chapter, play number
    for (const auto& [chapter, play] : plays) {
        auto record = user.GetChapterChoiceHistorySave();
        record->ChapterId = chapter;
        record->PlayNumber = play;
    }
    // Chapter and play number must both match: of the four rows, the second has another play and
    // the third another chapter. The rest come in the order in which they were made.
    auto list = user.GetChapterChoiceHistorySaveList(1, 1);
    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(list[0]->Id, 1);
    EXPECT_EQ(list[1]->Id, 4);
}

TEST(UserData, CompletesRowsOfOldSavesWhenItFindsThem) {
    // These rows lack members that newer ones have: the tutorials have no name, and two of the
    // votes have no Id.
    auto user = ReadJson<UserData>(R"({
        "Tutorials":[{"Id":3},{"Id":4,"Completed":true}],
        "CharacterVotes":[{"CharacterId":1},{"Id":"9","CharacterId":2},{"CharacterId":3}]})");
    auto tutorial = user.GetTutorialSave({.Id = 4, .Name = "Ladder"});
    EXPECT_TRUE(tutorial->Completed);
    // The row is found by its Id and takes over the missing name; the other tutorial was not asked
    // for and stays as it is.
    EXPECT_EQ(tutorial->Name, "Ladder");
    EXPECT_EQ(user.Tutorials[0]->Name, "");

    // The search completes the rows it passes on its way. Character 2 is in the second row, so the
    // first one gets an Id, the second keeps its own, and the third is not reached. With three
    // rows in the list the new Id is 4.
    user.GetCharacterVoteSave(2, 0, 0);
    EXPECT_EQ(user.CharacterVotes[0]->Id, "4");
    EXPECT_EQ(user.CharacterVotes[1]->Id, "9");
    EXPECT_EQ(user.CharacterVotes[2]->Id, "");  // not passed yet
    EXPECT_EQ(user.GetCharacterVoteSave(5, 0, 0)->Id, "4");
}

TEST(UserData, CountsWithWhatDialoguesRemember) {
    UserData user;
    const struct {
        const char *set, *expected;
    } steps[] = {
        {"+", "0"},
        {"+5", "5"},
        {"-7", "-2"},
        {"open", "open"},
        {"+1", "1"},
        {"+x", "1"},
        {"007", "007"},
        {"+1", "8"},
        {"2147483647", "2147483647"},
        {"+1", "-2147483648"},
        {"-1", "2147483647"},
        {"+99999999999", "2147483647"},
        {"", ""},
    };
    // Taken once before the loop: SetKeyValues must change this row in place and not put a new one
    // in its stead. Until it is set, it holds a word and not a number, which the first step counts
    // as 0.
    auto door = user.GetKeyValue("door");
    EXPECT_EQ(door->value, "undefined");
    // Each step starts from the value the one before has left, so their order matters.
    for (const auto& step : steps) {
        user.SetKeyValues({{"door", step.set}, {"other", "1"}});
        EXPECT_EQ(door->value, step.expected) << "after setting " << step.set;
    }
}

TEST(UserData, NeverWritesSecretsOfASignIn) {
    UserData user;
    user.Player.Accounts.push_back(std::make_shared<SocialAccountSave>(
        SocialAccountSave{.AccountId = "account", .Token = "secret", .RawNonce = "secret"}));
    // Shows first that the account is written at all; without this, the missing secrets would
    // prove nothing.
    EXPECT_NE(WriteJson(user).find("account"), std::string::npos);
    EXPECT_EQ(WriteJson(user).find("secret"), std::string::npos);
}
