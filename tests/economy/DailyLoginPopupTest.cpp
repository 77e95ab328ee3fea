/*
 * The popup for the daily reward is opened, pressed and closed here as a player would do it, and
 * the tests read back its cells, its texts and the player's balance. Open comes first, because
 * Popup and Row need a popup that exists. A claim starts an animation and the popup closes some
 * time after it, which is why most checks follow a Wait. The game sits in an optional so that a
 * test can put a fresh or a killed one in its place, while the count of closings lives on in the
 * fixture.
 */
#include <gtest/gtest.h>

#include "core/records/save/UserData.h"
#include "core/util/ODateTime.h"
#include "economy/missions/UIPopupDailyLogin.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"
#include "support/KilledGame.h"
#include "support/RunningTutorial.h"
#include "support/ShopGame.h"
#include "support/TrackedEvents.h"
#include "ui/localization/TableLocalizationManager.h"

namespace {

struct DailyLoginPopup : testing::Test {
    std::optional<ShopGame> game{std::in_place};
    int closed = 0;

    // The menu and the home state are set up before the popup is asked for, and again after a game
    // has been replaced. A failed assertion at the end leaves this helper, not the test that
    // called it.
    void Open() {
        G::TableLocalization()->Init();
        G::Popup()->ShowFloatingMainMenu();
        G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
        G::Popup()->ShowDailyLoginPopup([this] { ++closed; });
        game->Run(1_s);
        ASSERT_TRUE(game->IsShown("UIPopupDailyLogin"));
    }
    // Enough for the rewards to fly and for the popup to close by itself.
    void Wait() { game->Run(6_s); }
    bool IsOpen() const { return game->Find("UIPopupDailyLogin")->IsActive(); }
    // Moves the clock without running a frame, so an open popup cannot react until the game runs
    // on. The shift adds to earlier ones.
    static void NextDay() { ODateTime::SetWrapTime(ODateTime::WrapTime() + TimeSpan::FromSeconds(86400)); }
    static UIPopupDailyLogin& Popup() { return *G::Popup()->Popup<UIPopupDailyLogin>(); }

    // The cells from left to right: the running day in brackets, "+" for those with a mark.
    std::string Row() const {
        std::string row;
        for (SceneObject* cell : Popup().ContainerDailyItem->Children()) {
            DailyItem& day = *cell->GetComponent<DailyItem>();
            std::string text = day.dayText->GetText() + (day.checkIcon->IsActive() ? "+" : "");
            row += (cell == Popup().activeDailyItem->object ? "[" + text + "]" : text) + " ";
        }
        return row;
    }
    // Changes the first mission, which is the running day of a new game. The tests call it before
    // Open, so that the cells are filled from the new list.
    void SetRewards(std::vector<std::shared_ptr<Reward>> rewards) {
        G::PlayerMission().ListPlayerMission[0]->listReward = std::move(rewards);
    }
};

// The value is text because it may be an amount or a name; the quantity multiplies or counts it.
std::shared_ptr<Reward> Make(RewardType type, const std::string& value, double quantity = 1) {
    return RewardFactory::CreateReward(type, value, quantity);
}

}  // namespace

TEST_F(DailyLoginPopup, MovesOnFromDayToDay) {
    Open();
    EXPECT_EQ(Row(), "[Day 1] Day 2 Day 3 Day 4 Day 5 Day 6 Day 7 ");
    game->Tap("ButtonClaim");
    Wait();
    NextDay();
    Open();
    EXPECT_EQ(Row(), "Day 1+ [Day 2] Day 3 Day 4 Day 5 Day 6 Day 7 ");
    // Day 2 has not been claimed when a further day passes, so the chain starts again, and the
    // open popup has to redraw itself within about a second.
    NextDay();
    game->Run(1.1_s);
    EXPECT_EQ(Row(), "[Day 1] Day 2 Day 3 Day 4 Day 5 Day 6 Day 7 ") << "missed while it was open";
    game->Tap("ButtonClaim");

    std::string events = TrackedEvents(), claimed = "funnel__08_daily_reward_claimed";
    EXPECT_NE(events.find(claimed), events.npos);
    // The first and the last place found are the same, so the event is there once, although two
    // days were claimed.
    EXPECT_EQ(events.find(claimed), events.rfind(claimed)) << "once an install";
    EXPECT_FALSE(G::Player().Save().IsFirstDailyLogin);
}

// A second one would look as if there were more to do.
TEST_F(DailyLoginPopup, NamesOneButtonOnly) {
    Open();
    std::vector<std::string> names;
    // Buttons without a text, which name nothing, are passed over.
    for (Button* button : Popup().object->GetComponentsInChildren<Button>())
        if (Text* name = button->object->GetComponentInChildren<Text>()) names.push_back(name->GetText());
    EXPECT_EQ(names, std::vector<std::string>{"OK"});
}

TEST_F(DailyLoginPopup, GivesADaysRewardOnceWhateverIsPressed) {
    // The first press of each row starts the claim, and the others fall into the time while it is
    // under way.
    const std::vector<std::string> presses[] = {{"ButtonClaim", "ButtonClaim", "closeButton"},
                                                {"closeButton", "closeButton", "Escape"},
                                                {"Escape", "Escape", "buttonAdd"},
                                                {"buttonAdd", "ButtonClaim", "Escape"}};
    for (const auto& keys : presses) {
        game.reset();
        game.emplace();
        Open();
        for (const std::string& key : keys) {
            if (key == "Escape")
                game->Key(key);
            else
                game->TapAt(*game->Find("UIPopupDailyLogin/" + key));
            game->Frames(2);
        }
        Wait();
        EXPECT_FALSE(IsOpen()) << keys.front();
        EXPECT_EQ(G::Player().Money(), 50) << keys.front();
    }
    // One closing for each of the four games, however many presses there were.
    EXPECT_EQ(closed, 4);
}

TEST_F(DailyLoginPopup, GivesItOnceWhenTheGameIsKilledMeanwhile) {
    Open();
    G::Data().Save();
    // One state from before the claim and one from 0.2 seconds into it. After either, closing the
    // popup must end at 50: the reward is neither lost nor added to one that was already given.
    KilledGame before;
    game->Tap("ButtonClaim");
    game->Run(0.2_s);
    G::Data().Save();
    KilledGame after;
    for (const KilledGame* killed : {&before, &after}) {
        killed->Replace(game);
        Open();
        game->TapAt(*game->Find("closeButton"));
        Wait();
        EXPECT_EQ(G::Player().Money(), 50) << (killed == &before ? "before" : "after");
    }
}

TEST_F(DailyLoginPopup, ClosesWhenNothingIsLeftToClaim) {
    Open();
    // With a reward still open, closing claims it first. From then on there is nothing to give,
    // and 0.6 seconds must do where a claim gets six.
    game->Tap("closeButton");
    Wait();
    for (bool byKey : {false, true}) {
        Open();
        byKey ? game->Key("Escape") : game->Tap("closeButton");
        game->Run(0.6_s);
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(DailyLoginPopup, WaitsForATutorialBeforeItCloses) {
    Open();
    game->Tap("ButtonClaim");
    {
        // Lives to the end of this block. The popup has to outlast the whole Wait while it runs,
        // and close within a second after it is gone.
        RunningTutorial tutorial;
        Wait();
        EXPECT_TRUE(IsOpen());
    }
    game->Run(1_s);
    EXPECT_FALSE(IsOpen()) << "unseen, it would lie over everything";
}

TEST_F(DailyLoginPopup, SendsMoneyAndVivuzivToTheStatusBar) {
    // The key has nowhere to fly: three rewards are given, but two are expected on the way, in the
    // order of this list.
    SetRewards({Make(RewardType::Key, "1"), Make(RewardType::VivUziv, "7"), Make(RewardType::Money, "1500")});
    Open();
    game->Tap("ButtonClaim");
    const auto& flying = Popup().dailyCollectAnimation->listCollect;
    ASSERT_EQ(flying.size(), 2u);
    EXPECT_EQ(flying[0]->rewardValue->GetText(), "7");
    EXPECT_EQ(flying[1]->rewardValue->GetText(), "1,500");

    // The moment of arrival, when both should lie within one unit of their buttons.
    game->Run(3.35_s);
    UIStatus* status = G::StatusBar();
    EXPECT_LT((flying[0]->object->Position() - status->vivuzivButton->object->Position()).Length(), 1);
    EXPECT_LT((flying[1]->object->Position() - status->cashButton->object->Position()).Length(), 1);
    EXPECT_EQ(Popup().textMoney->GetText(), "1,500") << "it has counted up";
}

TEST_F(DailyLoginPopup, SaysWhatEachRewardIs) {
    struct Case {
        std::shared_ptr<Reward> reward;
        const char* text;
        bool isEndless;
    };
    // Worked through: 3600 seconds read "60min" with the endless sign, and 2 times 2500 reads
    // "5,000". An unknown shard keeps its place but shows no text.
    const Case cases[] = {{Make(RewardType::UnlimitedBooster, "lifes", 3600), "60min", true},
                          {Make(RewardType::Booster, "hintTorchlight", 3), "3", false},
                          {Make(RewardType::Money, "2500", 2), "5,000", false},
                          {Make(RewardType::Shard, "no such shard", 4), "", false}};
    std::vector<std::shared_ptr<Reward>> rewards;
    for (const Case& c : cases) rewards.push_back(c.reward);
    rewards.push_back(Make(RewardType::Key, "1"));
    // The fifth and last reward, expected to be left out, so the indices of the other four still
    // match the cases.
    rewards.back()->RewardCategory = RewardCategory::NFT;
    SetRewards(rewards);
    Open();
    auto items = Popup().activeDailyItem->_poolDailyRewardItem.GetList();
    ASSERT_EQ(items.size(), std::size(cases)) << "nothing for a wallet while there are none";
    for (size_t i = 0; i < items.size(); ++i) {
        EXPECT_EQ(items[i]->rewardAmountText->GetText(), cases[i].text);
        EXPECT_EQ(items[i]->infinityIcon->object->IsActive(), cases[i].isEndless) << cases[i].text;
    }
}

TEST_F(DailyLoginPopup, FindsRoomForFurtherDays) {
    auto& rows = G::GameDB().DB->PlayerMissions;
    for (int day : {8, 9}) {
        // Copies the first row and changes what tells the days apart. The new names keep to one
        // digit, as days are sorted as texts and "Day 10" would land before "Day 2".
        PlayerMissionDB further = *rows.front();
        further.Id = day;
        further.Name = "Day " + std::to_string(day);
        rows.push_back(std::make_shared<PlayerMissionDB>(further));
    }
    // The missions are built from the table, so rows added later count only after this.
    game->RebuildFromTables();
    Open();
    EXPECT_EQ(Row(), "[Day 1] Day 2 Day 3 Day 4 Day 5 Day 6 Day 7 Day 8 Day 9 ");
}
