/*
 * Looks through the game's tables for mistakes that would otherwise show only in play. Many tests
 * compare the written texts: Column() gives each value of a "Table.Column" with the place where it
 * stands, TextsOf() gives a column's texts as a set, and ExpectKnown() checks a value against such
 * a set. Others read the tables into a GameDB and compare typed rows, and some start a game to try
 * out what is written. Where two columns of a table belong together, they are read one by one and
 * paired by index, so both must give one entry for each row.
 */
#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <set>

#include "accounts/news/NewsManager.h"
#include "core/records/BoosterType.h"
#include "core/records/Ladder.h"
#include "core/records/db/GameDB.h"
#include "core/records/db/GameTables.h"
#include "core/records/save/UserData.h"
#include "core/util/Invoker.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/ComplexExpression.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"
#include "platform/reflect/Variant.h"
#include "platform/text/ParseNumber.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "support/WrittenTables.h"

namespace {

std::set<std::string> NamesOf(const EnumInfo& values) {
    std::set<std::string> names;
    for (const EnumInfo::Entry& entry : values.Entries()) names.insert(entry.name);
    return names;
}

// What is counted with an amount (TrackingListeners.cpp). All other names would stay at 0.
std::set<std::string> KnownStatistics() {
    std::set<std::string> names = {UserData::LinesRead, "TotalTime",      "NumOfChapterCompleted",
                                   "NumOfLogin",        "NumOfBGMPlayed", "NumOfAvatarChanged",
                                   "NumOfVote"};
    // Votes are counted by the name of the vote and of the ticket, so a vote "X" is known as
    // "NumOfVoteX".
    for (const char* column : {"Votes.Name", "VotingTickets.Name"})
        for (const std::string& name : TextsOf(column)) names.insert("NumOfVote" + name);
    // Each currency has a received and a used count for each source. CurrencySource::None stands
    // for the count without a suffix: a currency "Key" gives "NumOfKeyReceived", and with a source
    // "Shop" it would be "NumOfKeyReceived_Shop".
    for (CurrencyType currency : EnumValues<CurrencyType>())
        for (CurrencySource source : EnumValues<CurrencySource>())
            for (const char* change : {"Received", "Used"})
                names.insert("NumOf" + EnumName(currency) + change +
                             (source == CurrencySource::None ? "" : "_" + EnumName(source)));
    return names;
}

std::string TablesFolder() {
    return Folders::Content() + "/tables";
}

}  // namespace

TEST(GameTables, HaveKnownNamesAndNoMemberTwice) {
    for (const std::string& file : Files::List(TablesFolder())) {
        // Cut at the first dot and put together again, so a file with another ending or a second
        // dot fails as well as one whose name GameDB does not have.
        std::string name = file.substr(0, file.find('.'));
        EXPECT_TRUE(file == name + ".json" && RecordOf<GameDB>().Find(name))
            << "GameDB has no table " << file;
        ExpectEachKeyOnce("tables/" + file);
    }
}

TEST(GameTables, LeadSomewhereWithEachReference) {
    struct Reference {
        const char *from, *to;
        bool mayBeNone = false;
    };
    // Gives the flag a name, so that the list below does not end its lines with a bare true.
    constexpr bool OrNone = true;
    // Whatever stands in the first column must stand in the second. Texts are compared, not
    // numbers, so names can be references too, as from Shards.FileName to
    // SubChapters.DialogueFile.
    const Reference references[] = {
        {"Episodes.StoryId", "Stories.Id"},
        {"EpisodeUnlockPrices.EpisodeId", "Episodes.Id"},
        {"Chapters.EpisodeId", "Episodes.Id"},
        {"Chapters.DefaultCommanderId", "Commanders.ID"},
        {"Chapters.DefaultDroneId", "Drones.ID"},
        {"Chapters.ChapterCompleteRewardTemplateId", "RewardTemplates.Id", OrNone},
        {"ChapterUnlockPrices.ChapterId", "Chapters.Id"},
        {"SubChapters.ChapterId", "Chapters.Id"},
        {"SubChapterUnlockPrices.SubChapterId", "SubChapters.Id"},
        {"ChapterChoices.SubChapterId", "SubChapters.Id"},
        {"ChapterChoices.InventoryId", "Inventories.Id", OrNone},
        {"ChapterChoices.RewardTemplateId", "RewardTemplates.Id", OrNone},
        {"ChapterQuizList.ChapterId", "Chapters.Id"},
        {"ChapterQuizList.QuizRewardTemplateId", "RewardTemplates.Id", OrNone},
        {"ChapterQuestions.ChapterQuizId", "ChapterQuizList.Id"},
        {"ChapterQuestionAnswers.ChapterQuestionId", "ChapterQuestions.Id"},
        {"StoryBackgrounds.StoryId", "Stories.Id"},
        {"Shards.ChapterId", "Chapters.Id"},
        {"Shards.FileName", "SubChapters.DialogueFile"},
        {"Shards.Owner", "Commanders.ID"},
        {"Expressions.CharId", "Characters.Id"},
        {"Expressions.ChapterId", "Chapters.Id"},
        {"ExpressionOverloads.Id", "Expressions.AssetName"},
        {"ExpressionOverloads.UnlockChapterId", "Chapters.Id", OrNone},
        {"Trophies.InventoryId", "Inventories.Id"},
        {"Trophies.TimeTravelReward", "ActiveItems.Id", OrNone},
        {"PlayerLevels.RewardTemplateId", "RewardTemplates.Id", OrNone},
        {"RewardTemplates.AvailabilityRuleId", "AvailabilityRules.Id", OrNone},
        {"GlobalRewards.RequirementTemplateId", "RequirementTemplates.Id"},
        {"GlobalRewards.RewardTemplateId", "RewardTemplates.Id"},
        {"GameItems.RewardTemplateID", "RewardTemplates.Id", OrNone},
        {"GameItemDiscounts.GameItemId", "GameItems.Id"},
        {"GameItemBundles.RequirementTemplateId", "RequirementTemplates.Id", OrNone},
        {"GameItemBundles.RewardTemplateId", "RewardTemplates.Id", OrNone},
        {"GameItemBundlePacks.GameItemBundleId", "GameItemBundles.Id"},
        {"GameItemBundlePacks.GameItemId", "GameItems.Id"},
        {"GameItemBundlePacks.RewardTemplateId", "RewardTemplates.Id", OrNone},
        {"VivuzivShopItems.AvailabilityRuleId", "AvailabilityRules.Id", OrNone},
        {"PlayerMissions.RewardTemplateID", "RewardTemplates.Id"},
        {"Musics.MusicAlbumId", "MusicAlbums.Id"},
        {"Tutorials.NextTutorial", "Tutorials.Name", OrNone},
        {"AbilityLevels.AbilityType", "Abilities.AbilityType"},
        {"AbilityPrices.AbilityType", "Abilities.AbilityType"},
        {"Commanders.ID", "Characters.Id"},
        {"Commanders.UnlockAtChapterID", "Chapters.Id", OrNone},
        {"Commanders.MusicAlbumID", "MusicAlbums.Id", OrNone},
        {"CommanderLevels.ID", "Commanders.ID"},
        {"CommanderLevels.CommanderUpgradeRewardTemplateId", "RewardTemplates.Id", OrNone},
        {"CommanderAbilityLevels.ID", "Commanders.ID"},
        {"CommanderAbilityLevels.AbilityType", "Abilities.AbilityType"},
        {"Drones.UnlockAtChapterID", "Chapters.Id", OrNone},
        {"DroneLevels.ID", "Drones.ID"},
        {"DroneAbilityLevels.ID", "Drones.ID"},
        {"DroneAbilityLevels.AbilityType", "Abilities.AbilityType"},
        {"LevelMenuChallenges.ChapterId", "Chapters.Id"},
        {"LevelMenuChallenges.ChallengePassRewardTemplateId", "RewardTemplates.Id", OrNone},
        {"LevelMenuChallenges.ChallengePerfectRewardTemplateId", "RewardTemplates.Id", OrNone},
        {"LevelMenuChallenges.ChallengeBonusRewardTemplateId", "RewardTemplates.Id", OrNone},
        {"LevelMenuChallenges.ChallengeChestRewardTemplateId", "RewardTemplates.Id", OrNone},
        {"LevelMenuChallengePassConditions.ChapterId", "Chapters.Id"},
        {"LevelMenuChallengeBonusRewardConditions.ChapterId", "Chapters.Id"},
    };
    for (const Reference& reference : references) {
        std::set<std::string> known = TextsOf(reference.to);
        // Both an empty text and "0" mean that there is nothing. They are taken out even if the
        // other table has such a row, so a reference that is needed cannot be met by them, and
        // come back only for OrNone.
        for (const char* none : {"", "0"}) {
            known.erase(none);
            if (reference.mayBeNone) known.insert(none);
        }
        for (const WrittenText& written : Column(reference.from)) ExpectKnown(written, known, reference.to);
    }
}

// Others would cost what the store likes.
TEST(GameTables, SellWhatTheStoreKnows) {
    Json store = ReadWritten("store.json");
    // An item may do without a product, so the empty text is known from the start.
    std::set<std::string> known = {""};
    for (const Json& product : *store.AsList()) known.insert(*product.Find("id")->AsText());
    for (const WrittenText& written : Column("GameItems.ProductID"))
        ExpectKnown(written, known, "product in store.json");
}

TEST(GameTables, NameBundlesThatThereAre) {
    // The columns whose texts name a folder in bundles/. A new column of that kind has to be added
    // here, as nothing finds it by itself.
    const std::vector<std::string> columns = SplitNames(
        "SubChapters.DialogueFile, LevelMenuChallenges.CoreEngineParameters, Stories.ImageName, "
        "Stories.HeaderImageName, Episodes.ImageName, Chapters.ImageName, Chapters.PrefabFile, "
        "Chapters.VFXName, Expressions.AssetName, Trophies.ImageName, GameItems.ImageName, "
        "MusicAlbums.ImageName, Musics.MusicName, News.BackgroundImageName, News.CharImageName, "
        "CommanderLevels.Image, DroneLevels.Image, DroneLevels.BackgroundImage, DroneLevels.ButtonImage, "
        "TechUpgradeLevels.ImageName");
    // Only the folders' names are compared. Nothing is loaded, so what a folder holds is not
    // checked here.
    std::vector<std::string> bundles = Files::ListFolders(Folders::Content() + "/bundles");
    std::set<std::string> known(bundles.begin(), bundles.end());
    known.insert("");
    for (const std::string& column : columns)
        for (const WrittenText& written : Column(column)) ExpectKnown(written, known, "folder in bundles/");
}

TEST(GameTables, NameEachThingOnce) {
    // Only columns in which a value stands for a single row. RewardTemplates.Id must stay out, as
    // several rows share an Id there and together make up one reward.
    const std::vector<std::string> names = SplitNames(
        "Stories.Id, Episodes.Id, Chapters.Id, SubChapters.Id, SubChapters.DialogueFile, "
        "ChapterQuizList.Id, ChapterQuestions.Id, ChapterQuestionAnswers.Id, StoryBackgrounds.Id, "
        "Shards.Id, Characters.Id, CharacterCircles.Id, Expressions.Id, Expressions.AssetName, "
        "ExpressionOverloads.Id, Votes.Id, VotingTickets.Id, VotingPeriodes.Id, Inventories.Id, "
        "Trophies.Id, Auras.ID, PlayerLevels.Id, GlobalRewards.Id, GameItems.Id, GameItemDiscounts.Id, "
        "GameItemBundlePacks.Id, AvailabilityRules.Id, PlayerMissions.Id, News.Id, "
        "Languages.Code, Tutorials.Id, Tutorials.Name, PopupPriorities.Id, MusicAlbums.Id, Musics.Id, "
        "ActiveItems.Id, Abilities.AbilityType, Commanders.ID, Drones.ID, Boosters.BoosterType");
    for (const std::string& name : names) {
        std::set<std::string> seen;
        // insert() says false for a text that was there before, so the message points at the
        // second place, not the first.
        for (const auto& [text, where] : Column(name))
            EXPECT_TRUE(seen.insert(text).second) << where << ": a second '" << text << "' among " << name;
    }
}

// Much of the game tells by an ID alone where a thing belongs.
TEST(GameTables, GiveIdsThatSayWhereThingsBelong) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    // Whole-number division cuts off the last digits, which count within the owner. Episode 10101
    // belongs to story 1, chapter 1010101 to episode 10101, and subchapter 101010103 to chapter
    // 1010101.
    for (const auto& row : db->Episodes) EXPECT_EQ(row->Id / 10000, row->StoryId) << row->Id;
    for (const auto& row : db->Chapters) EXPECT_EQ(row->Id / 100, row->EpisodeId) << row->Id;
    for (const auto& row : db->SubChapters) EXPECT_EQ(row->Id / 100, row->ChapterId) << row->Id;
    for (const auto& row : db->Expressions) {
        // The last dash matters: with CharId 3 and AppearanceId 2 the Id must begin with "3-2-",
        // which keeps "3-21-1" out.
        std::string owner = ToString(row->CharId) + "-" + ToString(row->AppearanceId) + "-";
        EXPECT_TRUE(row->Id.starts_with(owner)) << row->Id;
    }
}

TEST(GameTables, WriteNamesAndDatesThatTheGameReads) {
    struct Names {
        const char* column;
        const EnumInfo& known;
    };
    const Names names[] = {
        {"RequirementTemplates.Type", EnumOf<RequirementType>()},
        {"RewardTemplates.RewardType", EnumOf<RewardType>()},
        {"GameItems.RewardType", EnumOf<RewardType>()},
        {"GameItems.CurrencyType", EnumOf<CurrencyType>()},
        {"VivuzivShopItems.Type", EnumOf<RewardType>()},
        {"VivuzivShopItems.SubType", EnumOf<BoosterType>()},
        {"AvailabilityRules.VisualBehavior", EnumOf<VisualBehavior>()},
        {"PlayerMissions.Type", EnumOf<PlayerMissionType>()},
        {"Abilities.ValueType", EnumOf<ValueType>()},
        {"Boosters.BoosterType", EnumOf<BoosterType>()},
        {"Boosters.ValueType", EnumOf<ValueType>()},
        {"ChallengeObjectiveSettings.ChallengeType", EnumOf<ConditionType>()},
        {"LevelMenuChallenges.MainConditionType", EnumOf<ConditionType>()},
        {"LevelMenuChallengePassConditions.ConditionType", EnumOf<ConditionType>()},
        {"LevelMenuChallengeBonusRewardConditions.ConditionType", EnumOf<ConditionType>()},
    };
    const std::vector<std::string> dates = SplitNames(
        "Stories.StartTime, VotingPeriodes.StartTime, VotingPeriodes.EndTime, News.StartTime, "
        "News.EndTime, GameItemDiscounts.StartTime, GameItemDiscounts.EndTime, GameItemBundles.StartTime, "
        "GameItemBundles.EndTime");
    for (const Names& column : names) {
        std::set<std::string> known = NamesOf(column.known);
        // A column may be left empty; only a name that is written must be one of the enum's.
        known.insert("");
        for (const WrittenText& written : Column(column.column))
            ExpectKnown(written, known, column.known.Name());
    }
    // An empty date is allowed. Any other must parse in full, since the next test compares dates
    // as texts and relies on this form.
    for (const std::string& column : dates)
        for (const auto& [text, where] : Column(column))
            EXPECT_TRUE(text.empty() || DateTime::Parse(text, "yyyyMMdd HH:mm:ss"))
                << where << ": '" << text << "' is no date like 20260131 18:00:00";
}

TEST(GameTables, EndNothingBeforeItBegins) {
    for (std::string table : {"VotingPeriodes", "News", "GameItemDiscounts", "GameItemBundles"}) {
        std::vector<WrittenText> starts = Column(table + ".StartTime"), ends = Column(table + ".EndTime");
        // An empty end passes, and so does an empty start, since it sorts before any date. An end
        // equal to its start fails, as the comparison is strict.
        for (size_t i = 0; i < ends.size(); ++i)  // dates like 20260131 18:00:00 compare as texts
            EXPECT_TRUE(ends[i].text.empty() || starts[i].text < ends[i].text)
                << ends[i].where << ": ends at " << ends[i].text << ", but begins at " << starts[i].text;
    }
}

// Who has read the chapter before could go no further.
TEST(GameTables, SayWhatOpensEachChapter) {
    // Chapter and currency in one text, such as "1010101 Key". A chapter may have prices in
    // several currencies; the one asked for below must be among them.
    std::set<std::string> priced;
    std::vector<WrittenText> prices = Column("ChapterUnlockPrices.ChapterId"),
                             currencies = Column("ChapterUnlockPrices.CurrencyType");
    for (size_t i = 0; i < prices.size(); ++i) priced.insert(prices[i].text + " " + currencies[i].text);

    std::vector<WrittenText> chapters = Column("Chapters.Id"), types = Column("Chapters.Type");
    for (size_t i = 0; i < chapters.size(); ++i) {
        if (chapters[i].text == ToString(ChapterManager::PrologueID)) continue;  // played at the first start
        // Bonus chapters are opened with another key than all others, so a price in the wrong kind
        // of key counts as none.
        std::string key = types[i].text == "Bonus" ? "PlatinumKey" : "Key";
        EXPECT_TRUE(priced.contains(chapters[i].text + " " + key))
            << chapters[i].where << ": chapter " << chapters[i].text << " has no price with CurrencyType "
            << key << " in ChapterUnlockPrices.json";
    }
}

// It would pay the player.
TEST(GameTables, AskNoNegativePrice) {
    // This column is named by hand because its name does not contain "Price"; the loop below finds
    // the others by that word.
    std::vector<std::string> prices{"AbilityPrices.Value"};
    for (const std::string& file : Files::List(TablesFolder())) {
        // Each file must have its table in GameDB here, which the first test of the tables checks.
        const FieldInfo& table = *RecordOf<GameDB>().Find(file.substr(0, file.find('.')));
        if (table.type->kind != TypeInfo::Kind::List) continue;
        // A table is a list of pointers to rows, so the first element is the pointer and the
        // second the row with its columns.
        for (const FieldInfo& column : table.type->element->element->record().fields)
            if (column.name.find("Price") != column.name.npos)
                prices.push_back(table.name + "." + column.name);
    }
    // Should the search by name find nothing any more, the loop below would pass without looking
    // at anything.
    EXPECT_GT(prices.size(), 10u);
    // The sign in the written text is enough, so whole and broken numbers need no parsing.
    for (const std::string& price : prices)
        for (const auto& [text, where] : Column(price))
            EXPECT_FALSE(text.starts_with("-")) << where << ": a price of " << text;
}

TEST(GameTables, NameWhatRewardsGive) {
    // Nothing in the game uses up the other ones, and "randomBooster" may draw them.
    const std::set<std::string> boosters = {"timeFreeze", "resetConveyorBeltItem", "hintTorchlight",
                                            "lifes",      "hintSuperGoggle",       "objectProcessingSpeedUp",
                                            "doubleCash", "instantProcessing"};
    // Tells for a reward type which values it may have. Both kinds of booster share a list, and
    // the unlimited ones get two more names below.
    std::map<std::string, std::set<std::string>> known = {{"Booster", boosters},
                                                          {"UnlimitedBooster", boosters}};
    known["UnlimitedBooster"].insert({"hintGoggle", "randomBoosterHO"});
    known["VotingTicket"] = TextsOf("VotingTickets.Id");
    known["Inventory"] = TextsOf("Inventories.Id");
    known["ActiveItem"] = TextsOf("ActiveItems.Id");
    known["MusicAlbum"] = TextsOf("MusicAlbums.Id");

    std::vector<WrittenText> types = Column("RewardTemplates.RewardType"),
                             values = Column("RewardTemplates.Value");
    // Types that are not in the map are passed over, as nothing here says what their values mean.
    // The same index gives type and value of one row.
    for (size_t i = 0; i < types.size(); ++i)
        if (known.count(types[i].text)) ExpectKnown(values[i], known[types[i].text], types[i].text);
}

TEST(GameTables, GiveEachQuestionOneRightAnswer) {
    std::map<std::string, int> rightAnswers;
    std::vector<WrittenText> questions = Column("ChapterQuestionAnswers.ChapterQuestionId"),
                             isRight = Column("ChapterQuestionAnswers.CorrectAnswer");
    for (size_t i = 0; i < questions.size(); ++i)
        if (isRight[i].text == "true") ++rightAnswers[questions[i].text];
    // Goes through the questions rather than the answers, so that one without any right answer is
    // seen too: the map then gives 0 for it.
    for (const auto& [id, where] : Column("ChapterQuestions.Id"))
        EXPECT_EQ(rightAnswers[id], 1) << where << ": question " << id << " has " << rightAnswers[id]
                                       << " answers with \"CorrectAnswer\": true";
}

TEST(GameTables, LetNewsDoWhatTheyCan) {
    PlayerGame game;
    // Actions are really carried out below, one after another in this game, so it has to be up and
    // running first.
    game.StartAtHome();
    std::set<std::string> done;
    for (const auto& [text, where] : Column("News.Action")) {
        size_t action = text.find('$');  // behind the button's label
        // A text without '$' is only a label and has nothing to do. The set keeps the same action
        // from being carried out again for further news; it is filled only when there is an
        // action, as the first condition ends the test.
        if (action == text.npos || !done.insert(text.substr(action)).second) continue;
        EXPECT_TRUE(G::News().Act(text.substr(action + 1))) << where << ": there is no such action: " << text;
    }
}

// A path that leads to nothing is an error in the log, several times a second.
TEST(GameTables, ReadValuesThatTheGameHas) {
    struct Expression {
        const char* expression;
        // Some tables spread a comparison over columns: one for the path, one for the target, with
        // the sign given here. The others write it all in one text and need neither.
        const char* comparer = "";
        const char* target = nullptr;  // in a column of its own
    };
    const Expression expressions[] = {
        {"PlayerLevels.Trigger"},
        {"RequirementTemplates.Value"},
        {"AvailabilityRules.RequirementExpression"},
        {"AvailabilityRules.UpdateConditionExpression"},
        {"ActiveItems.Trigger"},
        {"Trophies.Expression", ">=", "Trophies.TargetValue"},
        {"Tutorials.TriggerExpression", "=", "Tutorials.TriggerTargetValue"},
        {"Tutorials.CompleteExpression", "=", "Tutorials.CompleteTargetValue"},
    };
    // The first finds places to fill in, such as {0}; the second a path in front of a comparison
    // sign, with dots, commas and brackets but no spaces; the third the name between the brackets
    // of GetStatisticValue().
    const std::regex place(R"(\{\d\})"), path(R"(([A-Za-z][\w.,()]*)\s*[<>=!])"),
        statistic(R"(GetStatisticValue\(([^)]*)\))");
    const std::set<std::string> statistics = KnownStatistics();
    PlayerGame game;
    // Paths are followed in the live game below, so the parts that they name must be there.
    game.StartAll();
    for (const Expression& column : expressions) {
        std::vector<WrittenText> written = Column(column.expression), targets;
        if (column.target) targets = Column(column.target);
        for (size_t i = 0; i < written.size(); ++i) {
            // Any number will do for a place, so that the text can be parsed and its path
            // followed.
            std::string text = std::regex_replace(written[i].text, place, "1010101");
            // These hold no comparison: a requirement's value, for one, may be a plain number.
            // They must be sorted out before the target is added, or an empty expression would
            // turn into one like ">=5".
            if (text.empty() || ParseInt(text) || text.starts_with("Instructions")) continue;
            // From "GetStatisticValue(NumOfLogin)" and a target of 5 comes
            // "GetStatisticValue(NumOfLogin)>=5". The statistic found in it is "NumOfLogin", and
            // the path is all that stands before the sign.
            if (column.target) text += column.comparer + targets[i].text;
            SCOPED_TRACE(written[i].where + ": " + text);
            // Checked by name, because an unknown statistic is no error when it is read: it would
            // stay at 0 and the comparison would never come true.
            for (std::sregex_iterator read(text.begin(), text.end(), statistic), end; read != end; ++read)
                ExpectKnown({(*read)[1], written[i].where}, statistics, "statistic");
            ComplexExpression reads(text);  // leaves an error when it does not
            std::sregex_iterator found(text.begin(), text.end(), path), end;
            EXPECT_NE(found, end) << "no value is compared";
            // Each path in the text is followed on its own, so in a text with several comparisons
            // the message names the one that leads nowhere.
            for (; found != end; ++found)
                EXPECT_FALSE(Invoker::Invoke((*found)[1].str()).IsNull()) << (*found)[1];
        }
    }
}

TEST(GameTables, LetPlayersBeginWithWhatIsMeantForThem) {
    PlayerGame game;
    game.StartAll();
    // Gives anything that would pay out at once the time to do so; a reward due from the very
    // beginning would show in the sums below.
    game.Run(1_s);
    PlayerManager& player = G::Player();
    EXPECT_EQ(player.Level(), 1);
    EXPECT_EQ(player.Money(), player.InitialMoney());
    EXPECT_EQ(player.VivUziv(), player.InitialVivuziv());
}

TEST(GameTables, LetEachLevelBePassedByItsMainCondition) {
    using Condition = LevelMenuChallengePassConditionDB;
    std::shared_ptr<GameDB> db = ReadGameTables();
    for (const auto& level : db->LevelMenuChallenges) {
        auto found =
            FindRows(db->LevelMenuChallengePassConditions, &Condition::ChapterId, level->ChapterId,
                     &Condition::Level, level->Level, &Condition::ConditionType, level->MainConditionType);
        // None would leave the level without the condition it names, and two would leave open
        // which of them counts.
        EXPECT_EQ(found.size(), 1u) << "chapter " << level->ChapterId << ", level " << level->Level;
    }
}

// What stays would look as if it were to be found.
TEST(GameTables, ShowNothingElseWhereThingsHide) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    for (const auto& mode : FindRows(db->LevelMenuChallengePassConditions,
                                     &LevelMenuChallengePassConditionDB::ConditionType, "GameMode")) {
        // ChapterId and Level together name a level; either alone fits many rows. The assertion
        // below ends the test before a missing row is read.
        auto level = FindRow(db->LevelMenuChallenges, &LevelMenuChallengeDB::ChapterId, mode->ChapterId,
                             &LevelMenuChallengeDB::Level, mode->Level);
        ASSERT_TRUE(level);
        EXPECT_EQ(level->NumberObjectsShown, level->NumberObjectsAvailable)
            << "chapter " << mode->ChapterId << ", level " << mode->Level;
    }
}

// An answer's icon is given once, whatever its quantity says; the others are its rewards.
TEST(GameTables, BringAsManyIconsAsAnswersSay) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    for (const auto& choice : db->ChapterChoices) {
        // Begins with 1 if the answer has an icon and 0 if not. With InventoryId 7 and two reward
        // rows of type "Inventory" and value "7" it comes to 3, and InventoryQty has to say 3.
        int icons = choice->InventoryId > 0;
        for (const auto& reward :
             FindRows(db->RewardTemplates, &RewardTemplateDB::Id, choice->RewardTemplateId))
            icons +=
                reward->RewardType == "Inventory" && reward->Value == std::to_string(choice->InventoryId);
        EXPECT_EQ(icons, choice->InventoryQty)
            << "answer " << choice->ChoiceNumber << " of " << choice->SubChapterId;
    }
}

TEST(GameTables, GiveNothingThatThePlayerMayHave) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    // The type is refused as a whole, whichever album it names, since a player could have bought
    // any of those on sale before.
    for (const auto& reward : db->RewardTemplates)
        EXPECT_NE(reward->RewardType, "MusicAlbum") << reward->Id << ": records are sold as well";
}

// A key can lead to the next chapter at once, past the rewards that follow it.
TEST(GameTables, PutTheKeyLastIntoAChest) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    for (const auto& level : db->LevelMenuChallenges) {
        auto rewards =
            FindRows(db->RewardTemplates, &RewardTemplateDB::Id, level->ChallengeChestRewardTemplateId);
        auto key = FindRow(rewards, &RewardTemplateDB::RewardType, "Key");
        // A level without a chest finds no rows and so no key, and the first condition keeps
        // back() from an empty list. The key found is the first one, so a chest with two keys
        // fails as well.
        ASSERT_TRUE(!key || key == rewards.back()) << "chest " << level->ChallengeChestRewardTemplateId;
    }
}

// Screens ask for these whether their sequence has begun.
TEST(GameTables, LeadToTheTutorialsThatScreensAskFor) {
    struct Case {
        const char *first, *asked;
    };
    const Case cases[] = {{"Tutorial_MainMenu_StoryPopup_1", "Tutorial_MainMenu_StoryPopup_3"},
                          {"Tutorial_MainMenu_GamesPopup_1", "Tutorial_MainMenu_GamesPopup_4"},
                          {"Tutorial_HOPopup_Objective_1_1", "Tutorial_HOPopup_Objective_1_3"},
                          {"Tutorial_HO_Drone_1_1", "Tutorial_HO_Drone_1_5"},
                          {"Tutorial_HO_Drone_2_1", "Tutorial_HO_Drone_2_5"},
                          {"Tutorial_HO_Drone_3_1", "Tutorial_HO_Drone_3_4"}};
    std::shared_ptr<GameDB> db = ReadGameTables();
    for (const Case& c : cases) {
        auto row = FindRow(db->Tutorials, &TutorialDB::Name, c.first);
        // Follows NextTutorial from row to row. A name that leads nowhere ends the walk with no
        // row, and the limit of ten steps ends it when tutorials lead round in a circle.
        for (int steps = 0; row && row->Name != c.asked && steps < 10; ++steps)
            row = FindRow(db->Tutorials, &TutorialDB::Name, row->NextTutorial);
        EXPECT_TRUE(row && row->Name == c.asked) << c.asked;
    }
}

TEST(GameTables, NumberTheFilesOfShards) {
    for (const std::string& file : TextsOf("Shards.FileName")) {
        std::string number = file.substr(file.rfind('-') + 1);
        // Texts compare like numbers only at equal length: "015" lies between "01" and "06" too,
        // and only the size refuses it. A name without a dash is taken whole, as rfind() then
        // gives npos and adding 1 makes 0.
        EXPECT_TRUE("01" <= number && number <= "06" && number.size() == 2) << file;
    }
}

TEST(GameTables, GiveEachLadderAllItsLevels) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    for (const auto& chapter : db->Chapters) {
        if (chapter->Id == ChapterManager::PrologueID) continue;
        EXPECT_TRUE(chapter->IsHOAvailable) << chapter->Id;
        int regular = RegularLevels(chapter->Id);
        // The loop takes in the last regular level as its first, so it adds one row less than it
        // has levels. With 10 regular levels and a loop of 5 there would be 14 rows.
        int last = regular + (chapter->IsLoopAvailable ? LoopLevels - 1 : 0);
        auto levels = FindRows(db->LevelMenuChallenges, &LevelMenuChallengeDB::ChapterId, chapter->Id);
        // Ends the test here, as the loop below reads as many rows as are expected.
        ASSERT_EQ(levels.size(), size_t(last)) << "levels of chapter " << chapter->Id;
        for (int i = 0; i < last; ++i) {
            // Rows must also stand in the order of their levels, since other tests take the row at
            // index i for level i + 1.
            EXPECT_EQ(levels[i]->Level, i + 1) << chapter->Id;
            // Only the added rows are marked. The last regular level is played in the loop as
            // well, but its row says false.
            EXPECT_EQ(levels[i]->IsLooping, i >= regular) << chapter->Id << " level " << i + 1;
        }
    }
}

// Otherwise the workshop shows level 0, and an upgrade there takes levels away.
TEST(GameTables, LetWarehouseAndBeltRiseInEachChapter) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    // The prologue is not left out here, unlike in the tests before and after.
    for (const auto& chapter : db->Chapters) {
        EXPECT_GE(chapter->MaxWarehouseLevel, 1) << chapter->Id;
        EXPECT_GE(chapter->MaxConveyorbeltLevel, 1) << chapter->Id;
    }
}

TEST(GameTables, PayCashForEachChapterOnTheMap) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    for (const auto& chapter : db->Chapters) {
        if (chapter->Id == ChapterManager::PrologueID) continue;  // the map does not show it
        EXPECT_GE(chapter->ChapterCashReward, 1) << chapter->Id;
        EXPECT_GE(chapter->ChapterCashRewardInterval, 60) << chapter->Id;
    }
}

TEST(GameTables, LeadFromRoomToRoom) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    std::set<std::string> firstRooms;
    for (const auto& chapter : FindRows(db->Chapters, &ChapterDB::IsHOAvailable, true)) {
        auto levels = FindRows(db->LevelMenuChallenges, &LevelMenuChallengeDB::ChapterId, chapter->Id);
        // No two ladders may begin in the same room. at() throws for a chapter without levels
        // instead of reading past the end.
        EXPECT_TRUE(firstRooms.insert(levels.at(0)->CoreEngineParameters).second) << chapter->Id;
        // After its last row a loop goes on with the last regular level, so that one is put behind
        // the end and the step back is compared like any other. With 10 regular levels it is the
        // row at index 9.
        if (chapter->IsLoopAvailable) levels.push_back(levels.at(size_t(RegularLevels(chapter->Id) - 1)));
        for (size_t i = 1; i < levels.size(); ++i)
            EXPECT_NE(levels[i]->CoreEngineParameters, levels[i - 1]->CoreEngineParameters)
                << chapter->Id << " level " << i + 1;
    }
}

// Chapter 1 has four rooms to search in, and the story has shown one of them just before.
TEST(GameTables, ShowEachRoomOnceBeforeTheFirstComesAgain) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    // The room of the story goes first, followed by those of levels 1 to 5, which makes six.
    std::vector<std::string> rooms{"reading-room"};
    for (int level = 1; level <= 5; ++level)
        rooms.push_back(
            FindRow(db->LevelMenuChallenges, &LevelMenuChallengeDB::Level, level)->CoreEngineParameters);
    // Looks at each four rooms in a row: those at index 0 to 3, then 1 to 4, then 2 to 5. A set of
    // fewer than four means that a room came back too early.
    for (size_t i = 4; i <= rooms.size(); ++i)
        EXPECT_EQ(std::set<std::string>(rooms.begin() + int(i) - 4, rooms.begin() + int(i)).size(), 4U) << i;
}

// Whoever knows the story alone comes from there, and has never sent a bird off.
TEST(GameTables, BeginEachLadderWithNothingButFinding) {
    using Condition = LevelMenuChallengePassConditionDB;
    std::shared_ptr<GameDB> db = ReadGameTables();
    for (const auto& chapter : FindRows(db->Chapters, &ChapterDB::IsHOAvailable, true)) {
        auto conditions = FindRows(db->LevelMenuChallengePassConditions, &Condition::ChapterId, chapter->Id,
                                   &Condition::Level, 1);
        // One row of either type is enough, and its value is not looked at.
        EXPECT_TRUE(std::ranges::any_of(conditions, [](const auto& row) {
            return row->ConditionType == "DronesLocked" || row->ConditionType == "DroneAutomation";
        })) << chapter->Id;
    }
}

// But for the first two levels, which teach how things are found.
TEST(GameTables, AskForSomethingElseFromLevelToLevel) {
    using Condition = LevelMenuChallengePassConditionDB;
    std::shared_ptr<GameDB> db = ReadGameTables();
    // What a level asks for, as one text: its main condition, then mode and locked drones with
    // their values. Two levels with the same main condition thus still differ if one has another
    // mode. Rows are added in the order of the table, so the same ones in another order would
    // count as different.
    auto kind = [&](const LevelMenuChallengeDB& level) {
        std::string text = level.MainConditionType;
        for (const auto& row : FindRows(db->LevelMenuChallengePassConditions, &Condition::ChapterId,
                                        level.ChapterId, &Condition::Level, level.Level))
            if (row->ConditionType == "GameMode" || row->ConditionType == "DronesLocked")
                text += " " + row->ConditionType + " " + row->ConditionValue;
        return text;
    };
    for (const auto& chapter : FindRows(db->Chapters, &ChapterDB::IsHOAvailable, true)) {
        auto levels = FindRows(db->LevelMenuChallenges, &LevelMenuChallengeDB::ChapterId, chapter->Id);
        // Begins with level 3 against level 2, so the first two may be alike.
        for (size_t i = 2; i < levels.size(); ++i)
            EXPECT_NE(kind(*levels[i]), kind(*levels[i - 1])) << chapter->Id << " level " << i + 1;
    }
}

// Chests are of bronze, silver and gold in turns, and so must be what the loop's rows hold in each round.
TEST(GameTables, FillTheChestsOfALoopInThrees) {
    std::shared_ptr<GameDB> db = ReadGameTables();
    for (const auto& chapter : FindRows(db->Chapters, &ChapterDB::IsLoopAvailable, true)) {
        auto levels = FindRows(db->LevelMenuChallenges, &LevelMenuChallengeDB::ChapterId, chapter->Id);
        // The last LoopLevels rows are the whole loop, as its first level is the last regular one.
        // There must be at least that many rows, which the test of the ladders makes sure of.
        auto chests = std::count_if(levels.end() - LoopLevels, levels.end(), [](const auto& level) {
            return !level->ChallengeChestRewardTemplateId.empty();
        });
        // With four chests a round would end on bronze and the next begin with silver, so a row
        // would hold another chest each time. No chest at all passes too.
        EXPECT_EQ(chests % 3, 0) << chapter->Id;
    }
}
