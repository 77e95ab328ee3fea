/*
 * Checks what the player owns and how it changes: first balances, currency events, levels reached
 * with experience, refills that come with time, the portrait and the accounts. Most tests start a
 * PlayerGame, change the save or the tuning tables behind G, and then go through PlayerManager.
 * LevelGame and RefillGame put small round numbers in place of the real tables, so that results
 * can be worked out by hand. Level messages and refills need frames to run before they can be
 * seen, and refills also need the device clock to move.
 */
#include "economy/player/PlayerManager.h"

#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "characters/CharacterManager.h"
#include "core/engine/GameEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "core/util/Invoker.h"
#include "economy/player/StatisticEngine.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/app/Application.h"
#include "platform/data/Preferences.h"
#include "platform/text/DeviceClock.h"
#include "saves/DataManager.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"
#include "support/TrackedEvents.h"

namespace {

// Returns a reference into the loaded tables, so a change acts on the running game. A game has to
// be started first.
PlayerDB& Tuning() {
    return G::GameDB().DB->Player;
}

PlayerSave& Save() {
    return G::Player().Save();
}

void ExpectInitialBalances() {
    const PlayerSave& save = Save();
    EXPECT_EQ(save.VivUziv, 5);
    EXPECT_EQ(save.Money, 250);
    EXPECT_EQ(save.Key, 2);
    EXPECT_EQ(save.FreeKey, 1);
    EXPECT_EQ(save.Lifes, 5);
    EXPECT_EQ(save.Advertisement, 10);
    EXPECT_EQ(G::Data().UserData->GetBoosterSave(BoosterType::hintTorchlight)->amount, 2);
    EXPECT_EQ(G::Data().UserData->GetBoosterSave(BoosterType::lifes)->amount, 5);
}

// Leaves the game and comes back at the given date. Each report is followed by a frame so that the
// game can act on it, and the date moves in between, so the time counts as time away.
void Pause(PlayerGame& game, const std::string& until) {
    Application::ReportPause(true);
    game.Frame();
    game.SetDate(until);
    Application::ReportPause(false);
    game.Frame();
}

}  // namespace

TEST(Player, GivesTheInitialBalancesInTheFirstSessionOnly) {
    // An optional lets KilledGame put another game in the place of this one.
    std::optional<PlayerGame> game(std::in_place);
    game->isFirstSession = true;
    game->Start();
    ExpectInitialBalances();
    // Coming back, resetting the engine and being killed must each leave the balances as they are:
    // nothing given twice and nothing lost.
    Pause(*game, "20240510 12:01:00");
    ExpectInitialBalances();
    G::Engine()->ResetEngine();
    game->Run(1_s);
    ExpectInitialBalances();

    KilledGame killed;
    killed.Replace(game);
    game->isFirstSession = true;
    game->Start();
    ExpectInitialBalances();
}

TEST(Player, KeepsTheBalancesThatADamagedSaveHasLeft) {
    PlayerGame game;
    game.isFirstSession = true;
    // The list of statistics is null and most balances are absent, yet this is marked as a first
    // session. What can be read has to win over the initial balances: 70 and not 250 in money, 9
    // and not 2 torchlights.
    Preferences::SetText("UserData", R"({"Player":{"Money":70,"TotalExp":10},"StatisticSaveList":null,)"
                                     R"("Boosters":[{"BoosterType":"hintTorchlight","amount":9}]})");
    game.Start();
    EXPECT_EQ(G::Player().Money(), 70);
    EXPECT_EQ(G::Data().UserData->GetBoosterSave(BoosterType::hintTorchlight)->amount, 9);
}

TEST(Player, TellsOfEachChangeInItsOrder) {
    struct Case {
        CurrencyType type;
        double value;
        const char* told;
    };
    // The texts fix the order of the events as well as their values: the changed currency speaks
    // first, then its partner, then the general event. Taking 8 from 5 keys is told as -5 by the
    // events of both key kinds, while the general event repeats the 8 that were asked for.
    const Case cases[] = {
        {CurrencyType::Vivuziv, -4, "Vivuziv-4 FreeVivuziv-4 all-4 "},
        {CurrencyType::FreeVivuziv, 10, "FreeVivuziv10 Vivuziv10 all10 "},
        {CurrencyType::Key, -8, "Key-5 FreeKey-5 all-8 "},
        {CurrencyType::FreeKey, 3, "FreeKey3 Key1 all3 "},
    };
    for (const Case& c : cases) {
        // A new game for each case, so that neither balances nor listeners carry over.
        PlayerGame game;
        game.Start();
        Save().VivUziv = Save().FreeVivUziv = 20;
        Save().Key = 5;
        Save().FreeKey = 2;
        std::string told;
        auto tell = [&](auto& event, const char* name) {
            event += [&told, name](double value, CurrencySource) { told += name + ToString(value) + " "; };
        };
        PlayerManager& player = G::Player();
        tell(player.OnVivUzivAdded, "Vivuziv");
        tell(player.OnFreeVivUzivAdded, "FreeVivuziv");
        tell(player.OnKeyAdded, "Key");
        tell(player.OnFreeKeyAdded, "FreeKey");
        player.OnCurrencyAdded += [&](CurrencyType, double value, double, double, CurrencySource) {
            told += "all" + ToString(value) + " ";
        };
        player.AddCurrencyValue(c.type, c.value);
        EXPECT_EQ(told, c.told);
    }
}

TEST(Player, AListenerMayChangeTheSameAmount) {
    PlayerGame game;
    game.Start();
    bool isFirst = true;
    G::Player().OnVivUzivAdded += [&](double, CurrencySource) {
        // The exchange lets only the first call add more. Without it each addition would bring on
        // the next without end. The inner 5 must not be lost when the outer 10 is finished, hence
        // 15.
        if (std::exchange(isFirst, false)) G::Player().AddCurrencyValue(CurrencyType::Vivuziv, 5);
    };
    G::Player().AddCurrencyValue(CurrencyType::Vivuziv, 10);
    EXPECT_EQ(G::Player().VivUziv(), 15);
}

// ---- Levels

namespace {

// Has levels 2, 3 and 4, which need 100, 150 and 200 experience, each counted from the level
// before. Each gives 3 money and 3 keys. What OnLevelUp reports is collected in `told`, one line
// for each call.
struct LevelGame : PlayerGame {
    LevelGame() {
        Start();
        auto& tables = *G::GameDB().DB;
        tables.PlayerLevels.clear();
        for (int level = 2; level <= 4; ++level)
            tables.PlayerLevels.push_back(std::make_shared<PlayerLevelDB>(
                PlayerLevelDB{level, "Player.Exp >= " + std::to_string(level * 50), "gift"}));
        // Two rows share one id, so a single template brings both rewards.
        for (const char* type : {"Money", "Key"})
            tables.RewardTemplates.push_back(std::make_shared<RewardTemplateDB>(
                RewardTemplateDB{.Id = "gift", .RewardType = type, .Value = "3", .Quantity = 1}));
        MakeLevels();
        G::Player().OnLevelUp += [this](int level, RewardList rewards, bool isNextReached) {
            told += "Level " + std::to_string(level);
            for (auto& reward : rewards)
                told += " " + EnumName(reward->Type) + ToString(reward->RewardValueInDouble);
            told += isNextReached ? " and on\n" : "\n";
        };
    }
    // Builds the levels anew from the table rows. A test that changes a row calls it again so that
    // the levels follow.
    void MakeLevels() {
        G::Player().PlayerLevels.clear();
        for (auto& row : G::GameDB().DB->PlayerLevels)
            G::Player().PlayerLevels.push_back(std::make_unique<PlayerLevel>(row));
    }

    std::string told;
};

}  // namespace

TEST(PlayerLevels, ShowAllThatTheyHaveBrought) {
    PlayerGame game;
    game.StartAtHome();
    FindRow(G::GameDB().DB->PopupPriorities, &PopupPrioritiesDB::Id, "UIPopupLevelUp")->IsEnabled = true;
    G::Player().AddCurrencyValue(CurrencyType::Exp, 150);
    ASSERT_TRUE(game.Opens("UIPopupLevelUp"));
    EXPECT_EQ(G::Player().Level(), 3);
    // The 150 experience reaches levels 2 and 3 in one go. Their rewards are of the same kind and
    // are added up in a single entry, so a second one must not appear.
    EXPECT_EQ(game.TextOf("UIPopupLevelUp/reward0/quantityLabel"), "200") << "of two levels";
    EXPECT_FALSE(game.IsShown("UIPopupLevelUp/reward1"));
}

// As when the next chapter belongs to an episode that brings experience.
TEST(PlayerLevels, AreEachToldOnceWhenHomeShowsAnewMeanwhile) {
    PlayerGame game;
    game.StartAtHome();
    FindRow(G::GameDB().DB->PopupPriorities, &PopupPrioritiesDB::Id, "UIPopupLevelUp")->IsEnabled = true;
    G::Player().AddCurrencyValue(CurrencyType::Exp, 50);
    // Leaves for the next chapter while the message about level 2 is still due.
    game.Tap("pageMain/nextChapterButton");
    ASSERT_TRUE(game.Opens("UIPopupLevelUp"));
    game.Run(2_s);
    // Level 3 is reached while the popup for level 2 is open. It has to wait its turn and neither
    // replace the open one nor get lost.
    G::Player().AddCurrencyValue(CurrencyType::Exp, 100);
    game.Run(2_s);
    for (const char* level : {"2", "3"}) {
        ASSERT_TRUE(game.IsShown("UIPopupLevelUp")) << level;
        EXPECT_EQ(game.TextOf("UIPopupLevelUp/levelText"), level);
        game.Tap("UIPopupLevelUp/confirmButton");
        game.Run(4_s);
    }
    // Two levels, two confirmations: a third popup would mean that one level was told twice.
    EXPECT_FALSE(game.IsShown("UIPopupLevelUp"));
}

TEST(PlayerLevels, AreReachedWithExperienceAndToldTogether) {
    LevelGame game;
    EXPECT_EQ(G::Player().GetNextLevelExp(), 100);
    // One short of the 100 that level 2 needs, to test the border.
    G::Player().AddCurrencyValue(CurrencyType::Exp, 99);
    EXPECT_EQ(G::Player().Level(), 1);
    std::vector<double> lost;
    G::Player().OnCurrencyAdded +=
        [&](CurrencyType type, double value, double previous, double current, CurrencySource source) {
            if (source == CurrencySource::LevelUp) lost = {double(type), value, previous, current};
        };
    // 99 + 31 makes 130. Level 2 uses up 100 and leaves 30, while the total keeps all 130.
    G::Player().AddCurrencyValue(CurrencyType::Exp, 31);
    EXPECT_EQ(G::Player().Level(), 2);
    EXPECT_EQ(G::Player().Exp(), 30);
    EXPECT_EQ(G::Player().TotalExp(), 130);
    // Using up experience is an event of its own, with LevelUp as its source. Its previous and
    // current amounts are both 130, the total, which a new level does not lower.
    EXPECT_EQ(lost, (std::vector<double>{double(CurrencyType::Exp), -100, 130, 130}));
    EXPECT_EQ(G::Player().Money(), 3);

    game.Run(0.3_s);
    // 30 + 120 makes exactly the 150 of level 3. It comes 0.3 seconds after the first level,
    // before that one has been told.
    G::Player().AddCurrencyValue(CurrencyType::Exp, 120);
    // Now 0.7 seconds have passed since level 2 but only 0.4 since level 3. Silence here shows
    // that the waiting time starts anew with each level.
    game.Run(0.4_s);
    EXPECT_EQ(game.told, "") << "half a second after the last one";
    game.Run(0.3_s);
    // One message covers both levels: it names the last one and adds up the rewards, 3 + 3 of
    // each.
    EXPECT_EQ(game.told, "Level 3 Money6 Key6\n");

    game.told.clear();
    G::Player().AddCurrencyValue(CurrencyType::Exp, 250);
    game.Run(0.7_s);
    // Only the rewards of level 4, as those told before are not carried along.
    EXPECT_EQ(game.told, "Level 4 Money3 Key3\n");
    // There is no level after 4, and 10000 is the answer when none can be reached.
    EXPECT_EQ(G::Player().GetNextLevelExp(), 10000);
    EXPECT_EQ(G::Player().Money(), 9);
}

TEST(PlayerLevels, SeveralCanBeReachedAtOnce) {
    LevelGame game;
    // The three levels take 100 + 150 + 200 = 450 and leave 10. Each gives its 3 money, together
    // 9.
    G::Player().AddCurrencyValue(CurrencyType::Exp, 460);
    EXPECT_EQ(G::Player().Level(), 4);
    EXPECT_EQ(G::Player().Exp(), 10);
    EXPECT_EQ(G::Player().Money(), 9);
}

TEST(PlayerLevels, GiveTheirOtherRewardsWhenOneFails) {
    struct BrokenReward : Reward {
        BrokenReward() : Reward(RewardType::Inventory, "1") {}
        double GetReward(double) override { throw std::runtime_error("no such icon"); }
    };
    LevelGame game;
    game.ExpectError("no such icon");
    RewardList& rewards = G::Player().GetNextLevel()->Rewards;
    // The broken reward goes in front, so the money can arrive only if the failure does not end
    // the loop over the rewards.
    rewards.insert(rewards.begin(), std::make_shared<BrokenReward>());
    G::Player().AddCurrencyValue(CurrencyType::Exp, 100);
    EXPECT_EQ(G::Player().Money(), 3);
    game.Run(0.7_s);
    // The message about the level has to come even though one of its rewards failed.
    EXPECT_NE(game.told.find("Level 2"), std::string::npos);
}

TEST(PlayerLevels, OneWithoutAReadableTriggerIsNeverReached) {
    LevelGame game;
    game.ExpectError("no comparison");
    G::GameDB().DB->PlayerLevels[0]->Trigger = "soon";
    // The rows are changed after the game has built its levels, so these have to be built again.
    game.MakeLevels();
    // Enough for all three levels, but the unreadable one comes first and the later ones cannot be
    // reached past it.
    G::Player().AddCurrencyValue(CurrencyType::Exp, 1000);
    EXPECT_EQ(G::Player().Level(), 1);
    EXPECT_EQ(G::Player().GetNextLevelExp(), 10000);
}

// ---- What comes back with time

namespace {

// Comes back with 1 ad each 10 minutes, up to 5, and a key each half an hour, up to 3.
struct RefillGame : PlayerGame {
    // Gives both countdowns the same time left, and sets the balances while the game is paused, so
    // that nothing refills before ComeBack or Wait. One key of each kind is there from the start.
    RefillGame(int ads, double secondsLeft) {
        Start();
        Tuning().AdsGeneratorInterval = 600;
        Tuning().AdsGeneratorValue = 1;
        Tuning().AdvertisementMaxValue = 5;
        Tuning().KeyGeneratorInterval = 1800;
        Tuning().KeyGeneratorValue = 1;
        Tuning().KeyGeneratorMaxValue = 3;
        Application::ReportPause(true);
        Frame();
        Save().Advertisement = ads;
        Save().AdsTimeRemaining = secondsLeft;
        Save().KeyGenTimeRemaining = secondsLeft;
        Save().FreeKey = Save().Key = 1;
    }
    void ComeBack(int secondsAway) {
        DateTime now = ODateTime::Now();
        // Moves the last active time back instead of the clock forward. A negative absence puts it
        // in the future, as if the clock had since been set back. This has to be written before
        // the pause ends, when the time away is counted.
        G::Statistic().SetStatisticValue("LastActiveTime", double(now.AddSeconds(-secondsAway).ticks));
        Application::ReportPause(false);
        Frame();
    }
    void Wait(int seconds) {
        // The clock jumps at once, and the short run afterwards gives the game frames in which to
        // notice it.
        DeviceClock::Advance(TimeSpan(0, 0, seconds));
        Run(0.2_s);
    }
};

}  // namespace

TEST(Refills, CatchUpWithTheTimeAway) {
    struct Case {
        int secondsAway, ads;
        double secondsLeft;
        int freeKeys;
    };
    // After 1900 seconds the first 100 bring one ad, and the other 1800 hold three times 600, so 4
    // ads. For the keys the same 1800 are one interval, so 1 + 1 + 1 = 3. After 6100 seconds there
    // are 1 + 10 = 11 ads, past the limit of 5, while the keys stop at 3. A clock set back by 7200
    // seconds lengthens the wait from 100 to 7300.
    const Case cases[] = {
        {1900, 4, 100, 3},                                         // 1 + 3 ads, 1 + 1 keys
        {50, 0, 50, 1},      {150, 1, 50, 2}, {6100, 11, 600, 3},  // above the limit
        {-7200, 0, 7300, 1},                                       // the clock was set back
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.secondsAway);
        RefillGame game(0, 100);
        game.ComeBack(c.secondsAway);
        game.Run(0.2_s);
        EXPECT_EQ(Save().Advertisement, c.ads);
        EXPECT_EQ(Save().AdsTimeRemaining, c.secondsLeft);
        EXPECT_EQ(Save().FreeKey, c.freeKeys);
        EXPECT_EQ(Save().Key, c.freeKeys);
    }
}

TEST(Refills, BringNoKeyForEachShortTimeAway) {
    RefillGame game(0, 60);
    game.ComeBack(100);
    game.Run(0.2_s);
    EXPECT_EQ(Save().FreeKey, 2);
    // Of the 100 seconds away, 60 finish the first key. The other 40 count towards the next one,
    // so 1800 - 40 are left.
    EXPECT_EQ(Save().KeyGenTimeRemaining, 1760);
}

TEST(Refills, ComeOneByOneUntilTheyAreFull) {
    RefillGame game(3, 100);
    game.ComeBack(0);
    // Each border is tested from both sides: 99 seconds are too few for the 100 left, two more are
    // enough.
    game.Wait(99);
    EXPECT_EQ(Save().Advertisement, 3);
    game.Wait(2);
    EXPECT_EQ(Save().Advertisement, 4);
    game.Wait(600);
    EXPECT_EQ(Save().Advertisement, 5);
    // Once full, the countdown rests at a whole interval instead of running on.
    EXPECT_EQ(Save().AdsTimeRemaining, 600);

    // Used long after it was filled: the next one takes its whole time.
    game.Wait(700);
    --Save().Advertisement;
    // Lets the game see that there is room again without moving the clock, so the 600 seconds
    // start here. The 700 seconds waited while full must not count.
    game.Wait(0);
    game.Wait(599);
    EXPECT_EQ(Save().Advertisement, 4);
    game.Wait(2);
    EXPECT_EQ(Save().Advertisement, 5);
    // In all 2002 seconds were waited. The keys came after 100 and after 1900 of them, which makes
    // 1 + 2.
    EXPECT_EQ(Save().FreeKey, 3);
}

TEST(Refills, WaitForAClockThatWasSetBack) {
    RefillGame game(0, 100);
    game.ComeBack(0);
    game.Wait(50);
    // The jump back is neither counted as time passed nor forgotten: 50 and 51 seconds would be
    // enough together, yet no ad may come.
    game.Wait(-7200);
    game.Wait(51);
    EXPECT_EQ(Save().Advertisement, 0);
    game.Wait(7200);
    // With the clock put right again, 101 seconds have passed in all, which is enough for one ad
    // and no more.
    EXPECT_EQ(Save().Advertisement, 1);
}

TEST(Refills, RestWithoutAnInterval) {
    RefillGame game(0, 100);
    // An interval of 0 turns a refill off, both for the time away and while the game runs.
    Tuning().AdsGeneratorInterval = Tuning().KeyGeneratorInterval = 0;
    game.ComeBack(5000);
    game.Wait(200);
    EXPECT_EQ(Save().Advertisement, 0);
    EXPECT_EQ(Save().FreeKey, 1);
}

// UpdateAdsReady changes the list in place until it has as many entries as there are slots, in
// rising order. Missing ones are filled in with the epoch, which lies in the past and so is ready
// at once. When there are too many, the latest go: of 1 to 5, the slots at 4 and 5 are dropped.
TEST(Refills, KeepTheEarliestSlotsForAds) {
    const int64_t ready = ODateTime::Epoch.ticks;
    struct Case {
        std::vector<int64_t> before;
        int slots;
        std::vector<int64_t> after;
    };
    const Case cases[] = {
        {{ready + 3, ready + 1}, 3, {ready, ready + 1, ready + 3}},
        {{ready + 5, ready + 1, ready + 4, ready + 2, ready + 3}, 3, {ready + 1, ready + 2, ready + 3}},
        {{ready}, 0, {}},
    };
    for (const Case& c : cases) {
        std::vector<int64_t> slots = c.before;
        PlayerManager::UpdateAdsReady(slots, c.slots);
        EXPECT_EQ(slots, c.after);
    }
}

TEST(Refills, CountTheAdsOfEachDay) {
    PlayerGame game;
    game.Start();
    Save().AdsCashReceivedToday = 2;
    // Still the same day, so the count has to stay. The call itself does not clear it, the change
    // of date does.
    G::Player().ResetAdsReceivedToday();
    EXPECT_EQ(Save().AdsCashReceivedToday, 2);
    game.SetDate("20240511 00:00:01");
    G::Player().ResetAdsReceivedToday();
    EXPECT_EQ(Save().AdsCashReceivedToday, 0);
}

// ---- Portrait and accounts

TEST(Player, WearsAPortrait) {
    PlayerGame game;
    game.Start();
    // Made by hand and in no table. Avatar() is compared by address, so it has to return this very
    // object and not a copy.
    CharExpression first(std::make_shared<ExpressionDB>(ExpressionDB{.Id = "4-1-0"}));
    CharExpression second(std::make_shared<ExpressionDB>(ExpressionDB{.Id = "4-1-2"}));
    EXPECT_EQ(G::Player().Avatar(), nullptr);
    TrackedEvents();
    G::Player().ChangeAvatar(first);
    G::Player().ChangeAvatar(second);
    EXPECT_EQ(G::Player().Avatar(), &second);
    EXPECT_TRUE(second.Used());
    EXPECT_EQ(Save().ExpressionID, "4-1-2");
    std::string tracked = TrackedEvents();
    // The first change has no portrait to name as the old one, so that id is empty. The second
    // names the first.
    EXPECT_NE(tracked.find("ChangeAvatarTapped OldId='' NewId='4-1-0'"), tracked.npos) << tracked;
    EXPECT_NE(tracked.find("ChangeAvatarTapped OldId='4-1-0' NewId='4-1-2'"), tracked.npos) << tracked;
}

TEST(Player, FindsAnAccountInAnyCaseOfLetters) {
    PlayerGame game;
    game.Start("ann");
    PlayerManager& player = G::Player();
    // With true as the second argument a missing account is only reported as null. With false, as
    // below, it is created for the current user.
    EXPECT_EQ(player.GetAccountSave("facebook", true), nullptr);
    // Removing an account that does not exist must do no harm.
    player.RemoveAccountSave(SocialAccountType::Facebook);
    EXPECT_TRUE(player.Accounts().empty());
    auto account = player.GetAccountSave(SocialAccountType::Facebook, false);
    EXPECT_EQ(account->UserId, "ann");
    // The lower case name finds the account made through the enum value, and does not add a second
    // one.
    EXPECT_EQ(player.GetAccountSave("facebook", false), account);
    player.RemoveAccountSave(SocialAccountType::Facebook);
    EXPECT_TRUE(player.Accounts().empty());
}

TEST(Player, ShowsItsNumbersToContent) {
    PlayerGame game;
    game.Start();
    Save().Level = 7;
    G::Statistic().SetStatisticValue("Wins", 4);
    // Content reaches these values by their names in a text. The argument in brackets is written
    // without quotes and still arrives as the name of the statistic.
    EXPECT_EQ(Invoker::Invoke("Player.Level").Number(), 7);
    EXPECT_EQ(Invoker::Invoke("Statistic.GetStatisticValue(Wins)").Number(), 4);
}
