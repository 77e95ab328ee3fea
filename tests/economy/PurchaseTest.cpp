/*
 * Tests what happens to a purchase between the tap on a product and the moment the store is told
 * that it is finished. A fake store and a fake server stand behind the game, so a test can repeat
 * a report, delay a response or refuse an upload, then compare the balance with the number of
 * Finish calls. Goods are to be given once per transaction, and the transaction stays open until
 * the save that holds it is in the cloud.
 */
#include <gtest/gtest.h>

#include "accounts/ThirdPartyManager.h"
#include "backend/records/CloudSave.h"
#include "core/engine/EventQueueEngine.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "platform/services/LocalStore.h"
#include "platform/services/Services.h"
#include "platform/text/Format.h"
#include "saves/DataManager.h"
#include "support/ShopGame.h"

namespace {

constexpr const char* Jar = "vivuziv_jar";

IAPManager& Store() {
    return G::ThirdParty()->IAP;
}

FakeService& Service() {
    return FakeService::Of(Services::Store());
}

// Plays the store reporting a transaction that is still open. The id tells a repeat from a new
// purchase, so tests reuse one to expect nothing and pick a fresh one to expect another 30.
void ReportAgain(const std::string& product, const std::string& transaction) {
    Services::Store().OnUnfinished({.completed = true, .productId = product, .transactionId = transaction});
}

}  // namespace

// Idempotent: the store reports a purchase until the game has finished it.
TEST(Purchase, IsGivenOnceHoweverOftenItIsReported) {
    std::filesystem::path device;
    {
        ShopGame game;
        double before = G::Player().VivUziv();
        Store().Buy(Jar);
        Store().Buy(Jar);  // a double tap
        game.Run(0.5_s);
        EXPECT_EQ(G::Player().VivUziv(), before + 30);
        EXPECT_EQ(G::GameItem().GetGameItemByID(Jar)->TotalBought(), 1);

        // From zero the sum is easy to read: the id that Buy has already finished gives nothing,
        // and the two reports of "earlier" give 30 together.
        G::Player().Save().VivUziv = 0;
        ReportAgain(Jar, Service().Last("Finish").arguments.at(0).ToString());
        ReportAgain(Jar, "earlier");
        ReportAgain(Jar, "earlier");
        game.Frames(3);
        EXPECT_EQ(G::Player().VivUziv(), 30);
        device = game.LeaveFolder();  // killed right after that
    }
    // Starts from the folder of the killed game, so the ids it had rewarded must have been on disk
    // by then. "earlier" adds nothing here and the new id adds 30, which makes 60.
    ShopGame game({.folder = device});
    EXPECT_EQ(G::Player().VivUziv(), 30);
    game.Run(1_s);  // until the server knows the player
    ReportAgain(Jar, "earlier");
    ReportAgain(Jar, "while it was dead");
    game.Run(3_s);
    EXPECT_EQ(G::Player().VivUziv(), 60);
    G::Data().SaveToCloud();
    game.Run(1_s);
    EXPECT_EQ(Service().Count("Finish"), 2) << "or the store would report them for ever";
}

TEST(Purchase, GoesToTheSaveThatStays) {
    std::optional<ShopGame> game(std::in_place);
    CloudData inCloud{std::make_shared<ConfigData>(), std::make_shared<UserData>()};
    inCloud.UserData->User.UserId = "ann";
    inCloud.UserData->Player.VivUziv = 5;
    APIResponse<CloudData> response;
    response.MessageType = "load";
    response.MessageBody = inCloud;
    // The load takes a second, so the purchase below lands in a save that is about to be replaced
    // by the one with 5. It must stay unfinished; reported again after the restart, it makes 5 +
    // 30 = 35.
    game->backend.On("CloudSave", "load", {.body = WriteJson(response), .delay = 1_s});
    G::Data().LoadFromCloud();
    Store().Buy(Jar);
    game->Run(2_s);
    EXPECT_EQ(Service().Count("Finish"), 0) << "or the store would forget it";
    TestGame::Options device{.folder = game->LeaveFolder()};
    game.reset();
    game.emplace(device);
    EXPECT_EQ(G::Player().VivUziv(), 5);
    ReportAgain(Jar, "from before");
    game->Run(1_s);
    EXPECT_EQ(G::Player().VivUziv(), 35);
}

// Two within a slow upload, and the server's refusal of the first one.
TEST(Purchase, StaysOpenUntilTheCloudHasIt) {
    ShopGame game;
    int uploads = 0;
    game.backend.On("CloudSave", "save", [&](const FakeWeb::Request& request) {
        FakeWeb::Response response = game.server.Handle(request);
        // The server handles the request before its response is swapped, so the game hears of a
        // lost connection although the server has seen the save.
        if (++uploads == 1) response = {.error = WebError::Connection};
        response.delay = 2_s;
        return response;
    });
    game.ExpectError("Save to cloud failed");
    double before = G::Player().VivUziv();
    for (int i = 0; i < 2; ++i) {
        Store().Buy(Jar);
        game.Run(0.5_s);
    }
    EXPECT_EQ(G::Player().VivUziv(), before + 60);
    game.Run(1.5_s);
    EXPECT_EQ(Service().Count("Finish"), 0);
    G::Data().SaveToCloud();
    game.Run(3_s);
    EXPECT_EQ(Service().Count("Finish"), 2);
}

TEST(Purchase, OfAnUnknownProductGivesNothingAndIsNotForgotten) {
    ShopGame game;
    game.ExpectError("No item has the product castle");
    bool isBusy = true;
    // Once this event has been heard the flag stays false, whatever follows.
    G::EventQueue().OnEventCalled += [&](EventItem& item) { isBusy &= item.EventName != "OnProgressFinish"; };
    ReportAgain("castle", "7");
    game.Run(1_s);
    EXPECT_FALSE(isBusy);
    EXPECT_TRUE(G::Player().Save().Receipts.empty());
    EXPECT_EQ(Service().Count("Finish"), 0);
}

TEST(Purchase, TellsWhyItFailedAndCanBeTriedAgain) {
    ShopGame game;
    std::string heard;
    Store().OnPurchaseFailed +=
        [&](GameItem* item, std::string error) { heard += item->Name() + ": " + error; };
    Service().Next("Buy", ServiceResult::Cancelled());
    double before = G::Player().VivUziv();
    Store().Buy(Jar);
    game.Frames(3);
    // Errors are appended to the string, so equality also proves that the event came once.
    EXPECT_EQ(heard, "Jar of Gems: UserCancelled");
    EXPECT_EQ(G::Player().VivUziv(), before);
    Store().Buy(Jar);
    game.Frames(3);
    EXPECT_EQ(G::Player().VivUziv(), before + 30);
}

TEST(Purchase, IsReportedForThoseWhoBroughtThePlayer) {
    ShopGame game;
    // A percentage: 5 at 70 gives the 3.5 looked for in the request.
    G::GameDB().DB->Affiliate.ConversionAmount = 70;
    Store().conversion("order", 5, "GBP");
    game.Frames(3);
    auto requests = game.backend.Requests("Affiliate", "conversion");
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_NE(requests[0]->body.find(R"("OrderId":"order","Amount":3.5,"Currency":"GBP")"), std::string::npos)
        << requests[0]->body;
}

TEST(Purchase, EveryProductIsInTheLocalStoreAtItsPrice) {
    ShopGame game;
    game.Frames(3);
    for (const GameItem* item : G::GameItem().GetGameItemWithProductID()) {
        const StoreProduct* product = Store().GetProductByName(item->ProductID());
        ASSERT_TRUE(product) << item->ProductID();
        EXPECT_EQ(product->price, Format("£{0:f2}", item->Price())) << item->ProductID();
    }
}
