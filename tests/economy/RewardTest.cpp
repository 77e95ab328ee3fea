/*
 * Fetches rewards in a running test game and compares what their owner holds before and after.
 * RewardFactory makes a reward from a type, a value and a multiplier, or a list of them from a
 * template; FetchReward then gives it and notes an amount in CurrentRewardValue. The owners are
 * reached through G, so a test that fetches starts its game first. The global rewards at the end
 * complete while the game runs, from progress in the save.
 */
#include <gtest/gtest.h>

#include <climits>

#include <set>

#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "characters/VotingManager.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/GlobalRewardManager.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "platform/reflect/Json.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

TEST(Rewards, GiveWhatTheyNameToItsOwner) {
    PlayerGame game;
    game.StartAll();
    G::Chapter().SetCurrentChapter(G::Chapter().GetChapter(ChapterManager::ChapterOneID));
    PlayerManager& player = G::Player();
    // The owner's gain and the recorded amount are kept apart because they can differ: Energy "5"
    // times 3 adds 15 but records 3.
    struct Case {
        RewardType type;
        const char* value;
        double multiplier;
        std::function<double()> owned;
        double more, recorded;
    };
    // Fractions end differently for each owner. PlatinumKey cuts 2.5 to 2 before it multiplies, so
    // 3 times makes 6, not 7. Voting tickets round halves to the even number: 2.5 gives 2 and 3.5
    // gives 4. Booster cuts 2.9 down to 2, while Inventory keeps 2.5. TimeTravel is read in
    // seconds, 600 times 2 being 1200.
    const Case cases[] = {
        {RewardType::Money, "50", 2, [&] { return player.Money(); }, 100, 100},
        {RewardType::VivUziv, "1.5", 2, [&] { return player.VivUziv(); }, 3, 3},
        {RewardType::Key, "2", 1, [&] { return player.Key(); }, 2, 2},
        {RewardType::PlatinumKey, "2.5", 3, [&] { return player.PlatinumKey(); }, 6, 6},
        {RewardType::Energy, "5", 3, [&] { return player.Energy(); }, 15, 3},
        {RewardType::VotingTicket, "1", 2.5, [] { return G::Voting().GetVotingTicket(1)->NumOfTicket(); }, 2,
         2.5},
        {RewardType::VotingTicket, "1", 3.5, [] { return G::Voting().GetVotingTicket(1)->NumOfTicket(); }, 4,
         3.5},
        {RewardType::Inventory, "3", 2.5, [] { return G::Inventory().GetInventory(3)->Value(); }, 2.5, 2.5},
        {RewardType::ActiveItem, "2", 2, [] { return G::ActiveItem().GetActiveItem(2)->NumOfItem(); }, 2, 2},
        {RewardType::TimeTravel, "600", 2,
         [] { return G::ActiveItem().TimeTravel.CoreItem()->ActiveTimer.TimeRemaining().TotalSeconds(); },
         1200, 1},
        {RewardType::MusicAlbum, "2", 1,
         [] { return G::Data().UserData->GetMusicAlbumSave(2)->Bought ? 1 : 0; }, 1, 1},
        {RewardType::Booster, "DoubleCash", 2.9,
         [] { return G::BoosterManager().GetBooster(BoosterType::doubleCash)->amount(); }, 2, 2.9},
        {RewardType::Shard, "a-letter", 3, [] { return G::Chapter().CurrentChapter()->Save().ShardsAmount; },
         9, 3},
    };
    for (const Case& c : cases) {
        auto reward = RewardFactory::CreateReward(c.type, c.value, c.multiplier);
        double before = c.owned();
        reward->FetchReward();
        EXPECT_EQ(c.owned() - before, c.more) << reward->Name;
        EXPECT_EQ(reward->CurrentRewardValue, c.recorded) << reward->Name;
    }
}

// Damaged saves hold any number.
TEST(Rewards, LeaveTheHighestCountAsItIs) {
    PlayerGame game;
    game.StartAll();
    // The Shard row below binds to the current chapter's save, so the chapter has to be set before
    // the table is built.
    G::Chapter().SetCurrentChapter(G::Chapter().GetChapter(ChapterManager::ChapterOneID));
    UserData& save = *G::Data().UserData;
    // The int& members refer to the live save. The const of the table does not reach through them,
    // so the loop can still write the counts.
    const std::tuple<RewardType, const char*, int&> cases[] = {
        {RewardType::VotingTicket, "1", save.GetVotingTicketSave(1)->NumOfTicket},
        {RewardType::ActiveItem, "2", save.GetActiveItemSave(2)->NumOfItem},
        {RewardType::Booster, "DoubleCash", save.GetBoosterSave(BoosterType::doubleCash)->amount},
        {RewardType::Shard, "a-letter", G::Chapter().CurrentChapter()->Save().ShardsAmount},
    };
    for (const auto& [type, value, count] : cases) {
        count = INT_MAX;
        // One more on top of INT_MAX would overflow a signed int, which is undefined in C++, so
        // the gain must be dropped.
        RewardFactory::CreateReward(type, value, 1)->FetchReward();
        EXPECT_EQ(count, INT_MAX) << EnumName(type);
    }
}

// A one-time reward marks itself Rewarded on the first fetch and refuses the next until Reset.
// Unknown IDs give nothing but still use the reward up; the type None does not.
TEST(Rewards, GiveNothingTwiceAndNothingThatIsNotThere) {
    PlayerGame game;
    game.StartAll();
    double money = G::Player().Money();
    auto reward = RewardFactory::CreateReward(RewardType::Money, "10");
    reward->OneTimeReward = true;
    reward->FetchReward();
    game.ExpectError("Already rewarded : ");
    reward->FetchReward();
    EXPECT_EQ(G::Player().Money(), money + 10);
    reward->Reset();
    reward->FetchReward();
    EXPECT_EQ(G::Player().Money(), money + 20);

    struct Case {
        RewardType type;
        const char* error;
    };
    const Case cases[] = {
        {RewardType::VotingTicket, "No ticket found for ID '99'"},
        {RewardType::Inventory, "No inventory found for ID '99'"},
        {RewardType::MusicAlbum, "No music album found for ID '99'"},
    };
    for (const Case& c : cases) {
        game.ExpectError(c.error);
        auto unknown = RewardFactory::CreateReward(c.type, "99", 2);
        unknown->OneTimeReward = true;
        unknown->FetchReward();
        EXPECT_EQ(unknown->CurrentRewardValue, 0) << c.error;
        EXPECT_TRUE(unknown->Rewarded) << c.error;
    }

    auto none = RewardFactory::CreateReward(RewardType::None, "5");
    none->OneTimeReward = true;
    none->FetchReward();
    EXPECT_FALSE(none->Rewarded);
}

// Each of the four rows keeps its place in the list, broken or not, so rewards[3] is the one for
// Exp. The money row pays 10 times 2 although its type is written in lower case; the Key row has
// no readable number.
TEST(Rewards, ComeFromTemplatesWhoseBrokenRowsSpoilNoOther) {
    PlayerGame game;
    game.StartAll();
    GameDB& db = *G::GameDB().DB;
    ReadJson(Json::Parse(R"([{"Id": "t", "RewardType": "money", "Value": "10", "Quantity": 2},
                             {"Id": "t", "RewardType": "Key", "Value": "many", "Quantity": 1},
                             {"Id": "t", "RewardType": "Nonsense", "Value": "1", "Quantity": 1},
                             {"Id": "t", "RewardType": "Exp", "Value": "1", "Quantity": 5,
                              "AvailabilityRuleId": "rich"}])"),
             db.RewardTemplates);
    ReadJson(Json::Parse(R"([{"Id": "rich", "RequirementExpression": "Player.Money >= 1000"}])"),
             db.AvailabilityRules);
    double money = G::Player().Money(), keys = G::Player().Key(), exp = G::Player().TotalExp();
    game.ExpectError("Not a number : Key-many");
    RewardList rewards = RewardFactory::CreateRewardFromTemplate("t");
    ASSERT_EQ(rewards.size(), 4u);
    RewardFactory::FetchRewardFromList(rewards);
    EXPECT_EQ(G::Player().Money(), money + 20);
    EXPECT_EQ(G::Player().Key(), keys);
    EXPECT_EQ(G::Player().TotalExp(), exp) << "the rule does not hold yet";

    // The rule is checked when a reward is fetched, not when it is made: the same object that gave
    // nothing before now pays 1 times 5. The refused fetch has not used it up.
    G::Player().AddCurrencyValue(CurrencyType::Money, 1000);
    rewards[3]->FetchReward();
    EXPECT_EQ(G::Player().TotalExp(), exp + 5);
    EXPECT_TRUE(RewardFactory::CreateRewardFromTemplate("").empty());
}

// Goes through the whole enum, so a new currency that the factory can reward has to be added to
// the set here. For the others CreateReward returns null.
TEST(Rewards, AreMadeOfCurrenciesThatHaveOne) {
    for (CurrencyType type : EnumValues<CurrencyType>()) {
        const std::set<CurrencyType> rewarding = {CurrencyType::Money,       CurrencyType::Vivuziv,
                                                  CurrencyType::Key,         CurrencyType::Exp,
                                                  CurrencyType::PlatinumKey, CurrencyType::FreeKey,
                                                  CurrencyType::FreeVivuziv, CurrencyType::Energy};
        auto reward = RewardFactory::CreateReward(type, 2.5);
        EXPECT_EQ(reward != nullptr, rewarding.contains(type)) << EnumName(type);
        if (reward) {
            EXPECT_EQ(reward->RewardValueInDouble, 2.5) << reward->Name;
        }
    }
}

TEST(UnlimitedBoosters, RunFromTheLastRewardOn) {
    PlayerGame game;
    game.StartAll();
    G::Chapter().SetCurrentChapter(G::Chapter().GetChapter(ChapterManager::ChapterOneID));
    PlayerSave& save = G::Player().Save();
    // The two lists belong together by position, so "lifes" at index 1 has no end time. The reward
    // has to fill that gap without reading past the shorter list.
    save.UnlimitedBoosterUntilKeys = {"doubleScore", "lifes"};  // one end is missing
    save.UnlimitedBoosterUntilValues = {1};
    Booster& lives = *G::BoosterManager().GetBooster(BoosterType::lifes);
    lives.SetAmount(0);

    RewardFactory::CreateReward(RewardType::UnlimitedBooster, "lifes", 600)->FetchReward();
    EXPECT_TRUE(G::BoosterManager().IsUnlimitedBoosterOn(BoosterType::lifes));
    CommanderData& commander = *G::CommanderManager().GetSelectedCommander();
    std::string ability = commander.GetFullIdentifier("commander_lifeAmount");
    // The amount was set to 0 above, so this number comes with the reward: it is what the selected
    // commander's ability gives at its level.
    EXPECT_EQ(std::to_string(lives.amount()),
              G::AbilityManager().GetAbilityLevel(ability, commander.level())->Value);

    game.SetDate("20240510 12:01:00");
    // A new reward sets the end anew from the present moment and adds nothing left of the earlier
    // 600 seconds: 12:01:00 plus 30 makes 12:01:30, and that second itself is already outside.
    RewardFactory::CreateReward(RewardType::UnlimitedBooster, "lifes", 30)->FetchReward();
    game.SetDate("20240510 12:01:29");
    EXPECT_TRUE(G::BoosterManager().IsUnlimitedBoosterOn(BoosterType::lifes));
    game.SetDate("20240510 12:01:30");
    EXPECT_FALSE(G::BoosterManager().IsUnlimitedBoosterOn(BoosterType::lifes));
    EXPECT_EQ(save.UnlimitedBoosterUntilKeys.size(), 2u);
}

// The draw happens when the reward is created, so Name and RewardValue already agree on the drawn
// booster. If ten boosters are equally likely, 500 rounds miss one of them far less than once in a
// billion runs.
TEST(RandomBoosters, AreDrawnOnceFromThoseThatFit) {
    std::set<std::string> any, forLevels;
    for (int i = 0; i < 500; ++i) {
        auto reward = RewardFactory::CreateReward(RewardType::Booster, "randomBooster");
        EXPECT_EQ(reward->Name, "Booster-" + reward->RewardValue);
        any.insert(reward->RewardValue);
        forLevels.insert(
            RewardFactory::CreateReward(RewardType::UnlimitedBooster, "randomBoosterHO")->RewardValue);
    }
    EXPECT_EQ(any.size(), 10u);
    EXPECT_FALSE(any.contains("randomBooster"));
    EXPECT_EQ(forLevels, (std::set<std::string>{"hintSuperGoggle", "objectProcessingSpeedUp", "doubleCash"}));
}

// The second gift has its challenge levels done from the start but stays open until chapter
// 1010101 is completed, because one of its rewards could not be given before.
TEST(GlobalRewards, WaitUntilThePlayerCanHaveAllOfThem) {
    PlayerGame game;
    game.StartAll();
    for (int level = 3; level <= 30; level += 3)
        G::Data().UserData->GetLevelMenuChallengeSave(1010101, level)->IsChallengeChestRewardGiven = true;
    G::Player().AddCurrencyValue(CurrencyType::Key, 1);
    // Completion is noticed while the game runs, not at the moment the save changes, so each
    // change is followed by two seconds.
    game.Run(2_s);
    GlobalReward& gift = *G::GlobalReward().GlobalRewards[1];
    EXPECT_FALSE(gift.Completed()) << "there is no story to go back to";
    G::Chapter().GetChapter(1010101)->Save().Completed = true;
    game.Run(2_s);
    EXPECT_TRUE(gift.Completed());
    gift.FetchRewards();
    for (const auto& reward : gift.Rewards) EXPECT_GT(reward->CurrentRewardValue, 0) << reward->Name;
}

TEST(GlobalRewards, CompleteOnceAndAreClaimedOncePerGame) {
    PlayerGame game;
    game.StartAll();
    std::vector<std::string> completed;
    // Added before the first Run, so an event sent too early would be seen. A gift reported twice
    // would stand in the list twice.
    G::GlobalReward().OnCompleted += [&](std::vector<GlobalReward*> rewards) {
        for (GlobalReward* reward : rewards) completed.push_back(reward->Name());
    };
    game.Run(2_s);
    EXPECT_TRUE(completed.empty());
    for (int level : {3, 6})
        G::Data().UserData->GetLevelMenuChallengeSave(1010101, level)->IsChallengeChestRewardGiven = true;
    game.Run(2_s);
    ASSERT_EQ(completed, std::vector<std::string>{"Settled In"});

    GlobalReward& gift = *G::GlobalReward().GlobalRewards[0];
    ASSERT_FALSE(gift.Rewards.empty());
    gift.FetchRewards();
    EXPECT_TRUE(gift.Rewarded());
    for (size_t i = 0; i < gift.Rewards.size(); ++i) game.ExpectError("Already rewarded");
    double before = gift.Rewards[0]->CurrentRewardValue;
    gift.FetchRewards();
    EXPECT_EQ(gift.Rewards[0]->CurrentRewardValue, before);
}
