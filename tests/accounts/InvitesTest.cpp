/*
 * Tests inviting friends: the rewards that InviteManager fetches, the checks of names and e-mail
 * addresses, and the pages of the invite popup. InviteManagerTest notes the outcome of every fetch
 * as a word in results, and BeginToPlay makes an invited account a player on the server.
 * InvitePopup runs the whole game with the popup open and tells its state by what is shown. The
 * fake server answers unless a test scripts a response, and game time has to pass before the
 * outcome can be checked.
 */
#include <gtest/gtest.h>

#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "accounts/invites/ContactValidation.h"
#include "accounts/invites/InviteManager.h"
#include "accounts/invites/UIPopupInviteAffiliate.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/Reward.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/services/FakeService.h"
#include "platform/services/Services.h"
#include "support/PlayerGame.h"

namespace {

const std::string facebook = EnumName(SocialAccountType::Facebook);

struct InviteManagerTest : testing::Test {
    InviteManagerTest() {
        game.AddEngines({&G::Invite()});
        game.Start();
        G::Invite().OnFetchReward +=
            [this](bool success, const std::string&, std::shared_ptr<Reward> reward) {
                // A success without a reward is noted as "nothing", so "VivUziv-5 nothing " is one
                // reward and then an empty answer.
                results += success ? reward ? reward->Name : "nothing" : "failed";
                results += " ";
            };
    }
    void BeginToPlay(const std::string& accountId) {
        // The user is written straight into the server's store. The Facebook row with the invited
        // ID is what ties this player to the invitation.
        UserSave friendOfMine;
        friendOfMine.UserId = "user of " + accountId;
        friendOfMine.Accounts.push_back(
            std::make_shared<AccountSave>(AccountSave{.AccountType = facebook, .AccountId = accountId}));
        game.server.saved.Write("users", friendOfMine.UserId, friendOfMine);
    }

    PlayerGame game;
    std::string results;
};

}  // namespace

TEST_F(InviteManagerTest, ThanksOnceForAFriendWhoPlays) {
    double before = G::Player().VivUziv();
    std::string invited;
    G::Invite().OnInvite += [&](bool, const std::string&, const InviteResponse& response) {
        invited = WriteJson(response.InviteData);
    };
    G::Invite().Invite(SocialAccountType::Facebook, {"bob", "cleo"});
    game.Run(1_s);
    EXPECT_EQ(invited, R"({"TotalInvited":2,"TotalPlayed":0,"TotalCounted":0})");

    game.Run(300_s);
    BeginToPlay("cleo");
    game.Run(600_s);
    // A fetch comes every 300 seconds: the first before cleo plays, the second with the thanks,
    // the third with nothing new. Bob was invited too but does not play, so he earns nothing.
    EXPECT_EQ(results, "nothing VivUziv-5 nothing ");
    EXPECT_EQ(G::Player().VivUziv() - before, 5);

    G::User().SetUserID("");
    game.Run(300_s);
    EXPECT_EQ(results, "nothing VivUziv-5 nothing ") << "there is nobody to ask for";
}

TEST_F(InviteManagerTest, ThanksAgainWhenTheResponseWasLost) {
    G::Invite().Invite(SocialAccountType::Facebook, {"bob"});
    BeginToPlay("bob");
    game.Run(1_s);
    double before = G::Player().VivUziv();
    bool isLost = true;
    game.backend.On("Invite", "fetchReward", [&](const FakeWeb::Request& request) {
        // The server handles each request, so it has given the reward even when the response is
        // lost. The exchange clears the flag, so only the first response is replaced by an error.
        FakeWeb::Response response = game.server.Handle(request);
        return std::exchange(isLost, false) ? FakeWeb::Response{.error = WebError::Connection} : response;
    });
    game.ExpectError("FetchReward failed");
    game.Run(300_s);
    EXPECT_EQ(G::Player().VivUziv(), before);
    // Two fetches at once, and the periodic ones after them, may bring the lost reward once and no
    // more.
    for (int i = 0; i < 2; ++i) G::Invite().FetchReward(SocialAccountType::Facebook);
    game.Run(600_s);
    EXPECT_EQ(G::Player().VivUziv() - before, 5);
}

TEST_F(InviteManagerTest, ThanksOnceForEachFriendAlsoWhenTheServerGoesBackToACopy) {
    G::Invite().Invite(SocialAccountType::Facebook, {"bob", "cleo"});
    BeginToPlay("bob");
    game.Run(1_s);
    // Taken after the invitation but before the first reward, so writing it back makes the server
    // forget that it has thanked for bob.
    const Json copy = game.server.saved.ReadAny("invites", "Facebook/ann");
    game.Run(300_s);
    game.server.saved.WriteAny("invites", "Facebook/ann", copy);
    game.Run(600_s);
    BeginToPlay("cleo");
    game.Run(600_s);
    // Bob's reward comes before the copy is restored. The two fetches after that give nothing,
    // then cleo's reward comes and one more empty answer.
    EXPECT_EQ(results, "VivUziv-5 nothing nothing VivUziv-5 nothing ");

    // For the developers' console
    G::Invite().ResetInvite(SocialAccountType::Facebook);
    // After the reset bob counts as a new friend and is rewarded again.
    G::Invite().Invite(SocialAccountType::Facebook, {"bob"});
    results.clear();
    game.Run(300_s);
    EXPECT_EQ(results, "VivUziv-5 ");
}

TEST_F(InviteManagerTest, RefusesARewardThatTakesSomethingOnce) {
    game.backend.On("Invite", "fetchReward", [&](const FakeWeb::Request& request) {
        // The request tells how many rewards the device has received. The script owes -10 while
        // that is 0 and nothing afterwards, so the refused reward has to be counted as received,
        // or it would come back with every fetch.
        bool isOwed = request.body.find(R"("Received":0)") != std::string::npos;
        std::string reward = isOwed ? R"({"RewardType": 1, "RewardValue": -10})" : R"({"RewardType": 0})";
        return FakeWeb::Response{.body = R"({"ResponseCode": 0, "MessageBody": )" + reward + "}"};
    });
    double before = G::Player().VivUziv();
    game.ExpectError("Not a gift");
    game.Run(601_s);
    // The name, a hyphen and the value -10. The fetch itself succeeds although the player is given
    // nothing.
    EXPECT_EQ(results, "VivUziv--10 nothing ");
    EXPECT_EQ(G::Player().VivUziv(), before);
}

TEST_F(InviteManagerTest, GivesNothingForResponsesThatItCannotRead) {
    struct Case {
        const char* response;
        const char* result;
    };
    // A missing body or an error code fails the fetch, even with a readable reward beside the
    // code. Types 0 and 77 are answers without a reward, whatever their value.
    const Case cases[] = {
        {R"({"ResponseCode": 0, "MessageType": "fetchReward"})", "failed "},
        {R"({"ResponseCode": 0, "MessageBody": {"RewardType": 0, "RewardValue": 5}})", "nothing "},
        {R"({"ResponseCode": 0, "MessageBody": {"RewardType": 77, "RewardValue": 5}})", "nothing "},
        {R"({"ResponseCode": 400, "MessageBody": {"RewardType": 1, "RewardValue": 5}})", "failed "},
    };
    double before = G::Player().VivUziv();
    std::string body;
    // Refers to the variable body, so each case changes the response without scripting it again.
    auto respond = [&](const FakeWeb::Request&) { return FakeWeb::Response{.body = body}; };
    game.backend.On("Invite", "fetchReward", respond);
    for (const Case& c : cases) {
        results = "";
        body = c.response;
        if (c.result == std::string("failed ")) game.ExpectError("FetchReward failed");
        G::Invite().FetchReward(SocialAccountType::Facebook);
        game.Run(1_s);
        EXPECT_EQ(results, c.result) << c.response;
    }
    EXPECT_EQ(G::Player().VivUziv(), before);
}

TEST(ContactValidation, TellNamesAndAddressesFromOthers) {
    // A million letters have to be judged like a few; a matcher that recurses for each letter
    // could run out of stack.
    const std::string endless(1'000'000, 'a');
    struct Case {
        std::string text;
        bool isName, isAddress;
    };
    const Case cases[] = {
        {"Ann", true, false},
        {"Zoé Müller", true, false},
        {"Ann  Reader", false, false},
        {"Anne-Marie", false, false},
        {"-", false, false},
        {"", false, false},
        {endless, true, false},
        {"ann@mail.museum", false, false},
        {"ann@mail.m", false, false},
        {"ann@mail.test", false, true},
        {"ann.o-reader@post.mail.org", false, true},
        {"zoé@mail.org", false, true},
        {"a@mail.org", false, true},
        {"7@mail.org", false, false},
        {"ann@127.0.0.1", false, true},
        {"ann@127.0.0.256", false, false},
        {"ann@mail", false, false},
        {"ann.@mail.org", false, false},
        {"ann@mail..org", false, false},
        {"ann@bob@mail.org", false, false},
        {"@", false, false},
        {endless + "@" + endless + ".org", false, true},
    };
    for (const Case& c : cases) {
        // The text is cut to 50 characters to keep the message of a failure readable for the
        // endless cases.
        EXPECT_EQ(IsNameOfPerson(c.text), c.isName) << c.text.substr(0, 50);
        EXPECT_EQ(IsEmailAddress(c.text), c.isAddress) << c.text.substr(0, 50);
    }
}

namespace {

struct InvitePopup : testing::Test {
    InvitePopup() {
        game.StartAll();
        game.ShowFloatingMenu();
        auto account = std::make_shared<AccountSave>();
        account->AccountType = facebook;
        // Replaces all accounts before the popup opens, so each test begins as a player with a
        // Facebook account.
        G::User().Save().Accounts = {account};
        G::Popup()->ShowInviteAffiliatePopup();
        game.Opens("UIPopupInviteAffiliate");
    }
    std::string Page() const {
        // The first name that is shown wins, so the loading panel is reported even with a page
        // beneath it. Some states are told by a button instead of a page.
        for (const char* page : {"loadingPanel", "registrationPage", "mailSentPage", "infoPage",
                                 "registerButton", "loginButton", "invitePage"})
            if (game.IsShown(std::string("UIPopupInviteAffiliate/") + page)) return page;
        return "closed";
    }
    void Enter(const char* input, const std::string& text) {
        game.Tap(input);
        game.Type(text);
    }
    // What the notice says, and away with it.
    std::string Notice() {
        if (!game.Opens("UIPopupConfirmation")) return "none";
        std::string text = game.TextOf("UIPopupConfirmation/textDescription");
        game.Tap("buttonOK");
        game.Run(1_s);
        return text;
    }

    PlayerGame game;
};

}  // namespace

TEST_F(InvitePopup, GoesBackPageByPage) {
    game.Tap("affiliateButton");
    game.Tap("registerButton");
    // Each Escape goes back one step, and the one on invitePage closes the popup.
    for (const char* page : {"registrationPage", "registerButton", "invitePage"}) {
        EXPECT_EQ(Page(), page);
        game.Key("Escape");
        game.Run(1_s);
    }
    EXPECT_EQ(Page(), "closed");
}

TEST_F(InvitePopup, ClosesFromAnyPage) {
    game.Tap("affiliateButton");
    game.Tap("registerButton");
    // Unlike Escape, this leaves from the innermost page without the steps between.
    game.Tap("buttonClose");
    game.Run(1_s);
    EXPECT_EQ(Page(), "closed");
}

TEST_F(InvitePopup, StopsWaitingWhateverBecomesOfAnInvitation) {
    FacebookManager& network = G::ThirdParty()->Facebook;
    // Two kinds of cancelling, a success and a failure: all of them have to take the loading panel
    // away.
    const std::function<void()> outcomes[] = {
        [&] { network.OnCancelled(); },
        [&] { network.OnInviteFinished({}); },
        [&] { network.OnInviteFinished(ServiceResult::Cancelled()); },
        [&] { network.OnInviteFinished(ServiceResult::Failed("no network")); },
    };
    for (const auto& outcome : outcomes) {
        // The popup stays open through the loop, so each outcome also has to leave it ready for
        // the next invitation.
        game.Tap("inviteButton");
        game.Run(1_s);
        EXPECT_EQ(Page(), "loadingPanel");
        outcome();
        game.Run(1_s);
        EXPECT_EQ(Page(), "invitePage");
    }
}

TEST_F(InvitePopup, RegistersAnAffiliateWhoThenHasALink) {
    game.Tap("affiliateButton");
    game.Tap("registerButton");
    // The spaces around the name are no mistake to the form: the notice below complains of the
    // other two fields alone.
    Enter("lastNameInput", " Reader ");
    Enter("emailInput", "ann@mail");
    game.Tap("proceedButton");
    EXPECT_EQ(Notice(), "First name: letters and spaces only.\nThe e-mail address does not look right.");

    Enter("firstNameInput", "Ann");
    Enter("emailInput", ".org");
    // The second tap comes while the first registration is under way and must not disturb it.
    for (int i = 0; i < 2; ++i) game.Tap("proceedButton");
    game.Run(5_s);
    EXPECT_EQ(Page(), "mailSentPage");
    game.Tap("mailSentButton");
    EXPECT_EQ(Page(), "infoPage");
    EXPECT_EQ(game.TextOf("linkText").find("https://affiliates.example/?ref="), 0u)
        << game.TextOf("linkText");
    // Nothing that arrives late may move the popup away from this page.
    game.Run(5_s);
    EXPECT_EQ(Page(), "infoPage");

    game.Tap("shareButton");
    FakeService& phone = FakeService::Of(Services::Native());
    EXPECT_EQ(phone.Last("Share").arguments.at(0).Get<SharedContent>()->text, game.TextOf("linkText"));
}

TEST_F(InvitePopup, SaysWhyAnAffiliateWasNotRegistered) {
    const char* refusal =
        R"({"ResponseCode": 400, "ResponseDesc": "somebody registered with this address already"})";
    // The two responses are used in this order: the server's refusal for the first tap, the lost
    // connection for the second.
    game.backend.On("Affiliate", "register", {.body = refusal});
    game.backend.On("Affiliate", "register", {.error = WebError::Connection});
    game.Tap("affiliateButton");
    game.Tap("registerButton");
    Enter("firstNameInput", "Ann");
    Enter("lastNameInput", "Reader");
    Enter("emailInput", "ann@mail.org");
    for (const char* reason : {"Somebody has registered with this address already.", "Unknown Error"}) {
        game.Tap("proceedButton");
        // A refusal is told in a sentence of the game's own, a lost connection as an unknown
        // error. The fields keep their text, so the second tap needs no new input.
        EXPECT_EQ(Notice(), reason);
    }
}
