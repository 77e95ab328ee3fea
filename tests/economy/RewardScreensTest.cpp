/*
 * Tests the screens that show and hand out rewards: the amounts, names and pictures they display,
 * the popup that reveals presents one by one, and the ads that pay for currency. The tests share a
 * fixture that starts the whole game with its floating menu, and they compare the player's save
 * before and after. Much of the effort goes into impatient input, such as taps that come too
 * early, twice, or while an ad is still running.
 */
#include <gtest/gtest.h>

#include <set>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/ButtonChestItem.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/rewards/RewardLook.h"
#include "economy/rewards/UIPopupReturnReward.h"
#include "economy/rewards/UIPopupReward.h"
#include "economy/shop/CurrencyAds.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/services/LocalAds.h"
#include "platform/services/Services.h"
#include "support/PlayerGame.h"
#include "ui/localization/TableLocalizationManager.h"

namespace {

struct RewardScreens : testing::Test {
    RewardScreens() {
        game.StartAll();
        game.ShowFloatingMenu();
    }

    void RunOutOf(CurrencyType currency) {
        G::Popup()->ShowNotEnoughCurrencyPopup(currency);
        // An ASSERT in a helper leaves just the helper: the test itself goes on, already marked as
        // failed.
        ASSERT_TRUE(game.Opens("UIPopupNotEnoughCurrency"));
    }
    double Money() const { return G::Player().Money(); }
    PlayerSave& Save() const { return G::Player().Save(); }

    PlayerGame game;
    // Members are set up in the order of their declaration, so the game exists before its ad
    // service is looked up. Keep this below the game.
    LocalAds& ads = FakeService::Of<LocalAds>(Services::Ads());
};

}  // namespace

TEST_F(RewardScreens, SayHowMuchThePlayerGets) {
    struct Case {
        RewardType type;
        const char* value;
        double quantity;
        const char* text;
    };
    // What the text is made of depends on the type. For money it is the value, for boosters and
    // tickets the value names the kind and the quantity is the count. An unlimited booster has its
    // duration as quantity and time travel has it as value, both in seconds: 1800 / 60 = 30m.
    const Case cases[] = {
        {RewardType::Money, "1500", 1, "1,500"},
        {RewardType::VivUziv, "1", 3, "3"},
        {RewardType::Booster, "timeFreeze", 3, "3"},
        {RewardType::VotingTicket, "3", 2, "2"},
        {RewardType::ActiveItem, "2", 4, "4"},
        {RewardType::MusicAlbum, "2", 1, "1"},
        {RewardType::UnlimitedBooster, "lifes", 1800, "30m"},
        {RewardType::TimeTravel, "1800", 1, "30m"},
    };
    for (const Case& c : cases)
        EXPECT_EQ(ShownAmountText(*RewardFactory::CreateReward(c.type, c.value, c.quantity)), c.text)
            << EnumName(c.type);
}

TEST_F(RewardScreens, NameSeveralOfAThingInThePlural) {
    auto name = [](RewardType type, const std::string& value, double quantity) {
        auto reward = RewardFactory::CreateReward(type, value.c_str(), quantity);
        return G::TableLocalization()->GetLocalizedString(ShownName(*reward));
    };
    EXPECT_EQ(name(RewardType::Booster, "hintTorchlight", 1), "Torch");
    EXPECT_EQ(name(RewardType::Booster, "hintTorchlight", 2), "Torches");
    // The quantity is a duration here, not a count, so the name stays singular.
    EXPECT_EQ(name(RewardType::UnlimitedBooster, "lifes", 1800), "Life");
    EXPECT_EQ(name(RewardType::VotingTicket, "4", 1), "Patron’s Ticket");
    for (const char* ticket : {"1", "2", "3", "4"})
        EXPECT_TRUE(name(RewardType::VotingTicket, ticket, 2).ends_with("Tickets")) << ticket;
    for (const auto& row : G::GameDB().DB->Boosters)
        EXPECT_FALSE(name(RewardType::Booster, row->BoosterType, 2).ends_with(")")) << row->Name;
}

TEST_F(RewardScreens, TellTicketsAndRecordsApart) {
    // A set of pointers keeps one entry per picture, so four tickets and a record make 5 if no two
    // share one. A missing picture would count as an entry as well, hence the check for null.
    std::set<std::shared_ptr<Sprite>> pictures;
    for (const char* ticket : {"1", "2", "3", "4"})
        pictures.insert(ShownPicture(*RewardFactory::CreateReward(RewardType::VotingTicket, ticket)));
    auto record = RewardFactory::CreateReward(RewardType::MusicAlbum, "2");
    pictures.insert(ShownPicture(*record));
    EXPECT_EQ(pictures.size(), 5u);
    EXPECT_FALSE(pictures.contains(nullptr));
    EXPECT_EQ(ShownName(*record), FindRow(G::GameDB().DB->MusicAlbums, &MusicAlbumDB::Id, 2)->Name);
}

TEST_F(RewardScreens, RevealOnePresentAfterTheOther) {
    int accepted = 0;
    // The same type comes twice on purpose, so the list cannot be taken for one entry per type.
    RewardList rewards;
    for (RewardType type : {RewardType::Exp, RewardType::Money, RewardType::Exp, RewardType::Key})
        rewards.push_back(RewardFactory::CreateReward(type, "1500"));
    G::Popup()->ShowRewards(
        {.sTitle = "Your Reward", .sOptionYES = "TextOK", .callbackAccept = [&] { ++accepted; }}, rewards);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("Reward Item 0"); }));
    EXPECT_FALSE(game.IsShown("Reward Item 1"));
    game.Tap("UIPopupReward/buttonOK");
    game.Run(0.3_s);
    EXPECT_TRUE(game.IsShown("Reward Item 1"));
    game.Run(1.1_s);
    EXPECT_EQ(game.TextOf("Reward Item 0/quantityLabel"), "1,500");
    EXPECT_EQ(game.TextOf("Reward Item 1/quantityLabel"), "1,500");

    // The first tap came too early to close it, and was an answer all the same.
    game.Tap("UIPopupReward/buttonOK");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupReward"));
    EXPECT_EQ(accepted, 1);
}

TEST_F(RewardScreens, GiveThePresentForComingBackOnce) {
    auto& popup = *game.Load("Popups/UIPopupReturnReward")->GetComponent<UIPopupReturnReward>();
    popup.object->SetActive(false);
    for (int showing = 1; showing <= 2; ++showing) {
        double before = Money();
        popup.Show();
        // Claims in each of 90 frames, so also while the popup is opening or closing, and still
        // gets 300 once. The second showing proves that what blocks the repeats is released again.
        for (int frame = 0; frame < 90; ++frame) {
            popup.OnClickClaimButton();
            game.Frame();
        }
        EXPECT_FALSE(popup.isActive);
        EXPECT_EQ(Money(), before + 300);
    }
}

// ---- Rewarded ads

TEST_F(RewardScreens, GiveTheRewardOfTheAdThatWasAskedFor) {
    // The ad lasts two seconds, which leaves time to ask for another while it runs.
    ads.Next("Show", {}, 2_s);
    Save().Advertisement = 3;
    double before = Money();
    int closed = 0;
    G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Money, [&] { ++closed; });
    ASSERT_TRUE(game.Opens("UIPopupNotEnoughCurrency"));
    game.Tap("watchAdButton");
    ASSERT_TRUE(game.Opens("UIPopupRewardedAds"));
    EXPECT_EQ(closed, 1);
    game.Tap("buttonWatch");
    game.Tap("buttonWatch");

    // Meanwhile the player lacks something else, and asks for an ad again.
    RunOutOf(CurrencyType::Life);
    // Comes while the ad for money is running, so it must neither start a second ad nor change
    // what the first one pays: money rises by 100, and the count for lives stays at 0.
    WatchAdFor(CurrencyType::Life);
    game.Run(3_s);
    EXPECT_EQ(Money(), before + 100);
    EXPECT_EQ(Save().Advertisement, 2);
    EXPECT_EQ(Save().AdsCashReceivedToday, 1);
    EXPECT_EQ(Save().AdsLifeReceivedToday, 0);
    // The ad ended a little before this point, so the waiting time has already begun. Two seconds
    // are taken off for that, and three either way are accepted.
    DateTime again = ODateTime::Now().AddSeconds(double(G::Player().AdsCashGeneratorInterval()) - 2);
    EXPECT_NEAR((DateTime(Save().ListAdsCashReadyAt.back()) - again).TotalSeconds(), 0, 3);

    // The next one can be had.
    WatchAdFor(CurrencyType::Life);
    game.Run(1_s);
    EXPECT_EQ(Save().AdsLifeReceivedToday, 1);
}

TEST_F(RewardScreens, ChangeNothingWhenThereWasNoAd) {
    double before = Money();
    ads.Next("Show", ServiceResult::Failed("video"));
    // The callback stands for the payment, so it fails the test if it is called after an ad that
    // did not play.
    WatchAdFor(CurrencyType::Money, [] { ADD_FAILURE() << "paid"; });
    EXPECT_TRUE(game.Opens("UIPopupConfirmation"));
    game.Tap("buttonOK");
    game.Run(1_s);

    // Puts each slot 25 hours ahead, so that no ad is ready. That is one day and one hour, which
    // the label further down shows as "01:" without the day.
    for (int64_t& readyAt : Save().ListAdsCashReadyAt)
        readyAt = ODateTime::Now().AddSeconds(25 * 3600 + 1).ticks;
    WatchAdFor(CurrencyType::Money, [] { ADD_FAILURE() << "paid"; });
    EXPECT_TRUE(game.Opens("UIPopupConfirmation"));
    EXPECT_EQ(Money(), before);
    game.Tap("buttonOK");
    game.Run(1_s);

    RunOutOf(CurrencyType::Money);
    EXPECT_EQ(game.TextOf("disabledAdGO").substr(0, 3), "01:") << "days are left out";
    game.Tap("UIPopupNotEnoughCurrency/buttonClose");
    game.Run(1_s);

    RunOutOf(CurrencyType::Key);
    EXPECT_FALSE(game.IsShown("adsOffer")) << "no ad brings keys";
}
