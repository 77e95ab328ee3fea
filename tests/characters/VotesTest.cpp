/*
 * Checks voting from the spending of a ticket to a count that agrees with the server, and also
 * ratings, voting periods and ticket prices. A vote takes a ticket, raises the local count and
 * pays its rewards at once; its request is answered later, by a prepared response or by the fake
 * server. Responses have to be set up before the vote, are used in the order given, and the last
 * one stays in force. A sign-in sends again what the server has not answered.
 */
#include <gtest/gtest.h>

#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "backend/records/RateRequests.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "platform/data/Preferences.h"
#include "support/CastGame.h"

namespace {

// A running game in which a vote brings 5 experience and 2 money, and ticket 1 counts three votes.
struct VotingGame : CastGame {
    explicit VotingGame(Options options = Options()) : CastGame(std::move(options)) {
        GameDB& db = *G::GameDB().DB;
        db.Player.VoteExpReward = 5;
        db.Player.VoteCashReward = 2;
        *db.VotingTickets[0] = {
            .Id = 1, .Name = "Ticket", .Price = 10, .CurrencyType = CurrencyType::Money, .NumOfVote = 3};
        // The managers are rebuilt after the tables change and before the pointers below are
        // taken, since these point at the managers' own objects. A test that rebuilds a manager
        // has to fetch its pointer again.
        Rebuild(G::Voting());
        Rebuild(G::Character());
        character = G::Character().Characters.front().get();
        ticket = G::Voting().GetVotingTicket(1);
        // Takes away whatever the save gave, so that each test starts from no tickets.
        ticket->AddTickets(-ticket->NumOfTicket());
    }

    // Spends one ticket, worth three votes, on the first of the cast. False means that no ticket
    // was left.
    bool Vote() { return G::Character().Vote(character->ID(), 1, *ticket); }
    void SignIn() {
        // Raises the event that follows a login; the second after it lets requests go out and
        // their responses come in.
        G::User().OnLoggedOn();
        Run(1_s);
    }
    // The count as the device knows it, which moves at once with a vote and again when a response
    // arrives.
    int Votes() const { return character->GetNumOfVote(G::Voting().GetVote(1)); }

    Character* character;
    VotingTicket* ticket;
};

// The server's response to a vote, when all players together have cast so many.
std::string Counted(int votes) {
    return R"({"ResponseCode":0,"MessageType":"vote","MessageBody":{"Id":"1","CharacterId":1,"VoteId":1,)"
           R"("VotingPeriodeId":0,"VoteTime":1,"NumOfVote":)" +
           std::to_string(votes) + "}}";
}

}  // namespace

TEST(Votes, CostATicketAndBringTheirRewards) {
    VotingGame game;
    std::vector<bool> raised;
    G::Character().OnVote +=
        [&](Character&, VotingTicket&, Vote&, bool success) { raised.push_back(success); };
    const double money = G::Player().Money(), exp = G::Player().TotalExp();
    int before = game.Votes();

    G::Data().UserData->GetVotingTicketSave(1)->NumOfTicket = -2;  // older games cast more than there were
    EXPECT_FALSE(game.Vote()) << "there is no ticket";
    // A count below zero is taken as none, so both of these can be spent; added to -2 they would
    // give 0.
    game.ticket->AddTickets(2);
    EXPECT_TRUE(game.Vote());
    EXPECT_TRUE(game.Vote());
    EXPECT_FALSE(game.Vote()) << "both are spent";
    EXPECT_FALSE(G::Character().Vote(-1, 1, *game.ticket));
    EXPECT_EQ(game.ticket->NumOfTicket(), 0);
    EXPECT_EQ(game.Votes(), before + 6);
    // Rewards go by votes, not by tickets: two tickets of 3 votes bring 6 * 2 money and 6 * 5
    // experience.
    EXPECT_EQ(G::Player().Money(), money + 12);
    EXPECT_EQ(G::Player().TotalExp(), exp + 30);
    // A vote without a ticket is raised as a failure. The one for the unknown character -1 raises
    // nothing, so five calls leave four entries.
    EXPECT_EQ(raised, (std::vector{false, true, true, false}));

    game.character->VoteByChapter(1010101, 5);
    EXPECT_EQ(G::Data().UserData->GetChapterCharacterVoteSave(game.character->ID(), 1010101)->NumOfVote, 5);
    EXPECT_EQ(G::Player().Money(), money + 14) << "one reward for all five";
}

TEST(Votes, StandWhateverTheServerSaysWhen) {
    struct Case {
        const char* name;
        FakeWeb::Response first, second;  // to two votes, one after the other
        int votes;
        const char* error = nullptr;
    };
    // Two tickets make 6 votes on the device, and the server's total then takes over. A 13 that
    // arrives after the 16 does not push it back. If the second request fails, the 3 confirmed
    // votes and the 3 unanswered ones make 6. A total of 4 is taken although 6 were cast, but -9
    // is not, and neither is a response without a character or a body.
    const Case cases[] = {
        {"others voted too", {Counted(13)}, {Counted(16)}, 16},
        {"the first response is the last", {Counted(13), 200, 1_s}, {Counted(16)}, 16},
        {"only the first one comes", {Counted(3)}, {"", 500}, 6, "Vote failed"},
        {"a response about nobody",
         {R"({"ResponseCode":0,"MessageBody":{}})"},
         {R"({"ResponseCode":0,"MessageBody":{}})"},
         6},
        {"success without a body", {R"({"ResponseCode":0})"}, {R"({"ResponseCode":0})"}, 6},
        {"fewer than were cast", {Counted(0)}, {Counted(4)}, 4},
        {"fewer than none", {Counted(0)}, {Counted(-9)}, 6},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        VotingGame game;
        // Without counts from the save, the two votes alone make the 6 expected below.
        G::Data().UserData->CharacterVotes.clear();
        game.backend.On("CharacterVote", "vote", c.first);
        game.backend.On("CharacterVote", "vote", c.second);
        if (c.error) game.ExpectError(c.error);
        game.ticket->AddTickets(2);
        game.Vote();
        game.Vote();
        // No time has passed, so this count owes nothing to the responses.
        EXPECT_EQ(game.Votes(), 6);
        game.Run(2_s);
        EXPECT_EQ(game.Votes(), c.votes);
    }
}

TEST(Votes, AreFetchedWithoutLosingThoseInFlight) {
    VotingGame game;
    G::Data().UserData->CharacterVotes.clear();
    game.ticket->AddTickets(2);
    game.Vote();
    // This fetch goes out while the request of a vote is under way; the next one goes out just
    // before a vote. In neither order may the fetched row replace the count without that vote.
    G::Character().FetchCharacterVote();
    game.Run(1_s);
    EXPECT_EQ(game.Votes(), 3);

    G::Character().FetchCharacterVote();
    game.Vote();
    game.Run(1_s);
    EXPECT_EQ(game.Votes(), 6);
}

// The tickets are spent, and the player was told that they counted.
TEST(Votes, AreNotLostWhileTheServerIsAway) {
    struct Case {
        const char* name;
        bool isReceived;  // only the response is lost
        int others;       // have voted meanwhile
        int votes;
    };
    for (const Case& c : {Case{"never received", false, 10, 16}, Case{"the response is lost", true, 0, 6},
                          Case{"the response is lost, and others vote", true, 10, 16}}) {
        SCOPED_TRACE(c.name);
        VotingGame game;
        auto respond = [&](const FakeWeb::Request& request) { return game.server.Handle(request); };
        // Answers with an error either way, but when the request was received the server has
        // counted it first. Sending that vote again must then not add it a second time.
        auto fail = [&](const FakeWeb::Request& request) {
            if (c.isReceived) respond(request);
            return FakeWeb::Response{"", 500};
        };
        // Two errors for the two votes, then the fake server for what follows: the vote of the
        // others and what the sign-ins send.
        game.backend.On("CharacterVote", "vote", fail);
        game.backend.On("CharacterVote", "vote", fail);
        game.backend.On("CharacterVote", "vote", respond);
        G::Data().UserData->CharacterVotes.clear();
        game.ticket->AddTickets(2);
        for (int i : {1, 2}) {
            game.ExpectError("Vote failed");
            EXPECT_TRUE(game.Vote()) << i;
        }
        game.Run(1_s);
        if (c.others > 0) {
            // The others' vote is a copy of the player's with an Id of its own, so that the server
            // does not take it for the player's votes sent again.
            CharacterVoteSave others = *game.character->GetCharacterVoteSave(1);
            others.Id = "0/others";
            others.NumOfVote = c.others;
            others.VoteTime += 1e7;
            APITools::InvokeAPI<CharacterVoteSave>("CharacterVote", "vote", others);
        }
        // The second sign-in must change nothing, since the first has already settled what was
        // waiting.
        for (int signIn : {1, 2}) {
            game.SignIn();
            EXPECT_EQ(game.Votes(), c.votes) << "sign-in " << signIn;
        }
    }
}

// The server has ended with the game.
TEST(Votes, CountOnceAfterASignOutAndARestart) {
    for (bool isReceived : {false, true}) {
        SCOPED_TRACE(isReceived);
        std::filesystem::path device;
        {
            VotingGame game;
            game.backend.On("CharacterVote", "vote", [&](const FakeWeb::Request& request) {
                if (isReceived) game.server.Handle(request);
                return FakeWeb::Response{"", 500};
            });
            game.ExpectError("Vote failed");
            game.ticket->AddTickets(1);
            game.Vote();
            game.Run(4_s);
            // The reset stands for the sign-out. The unanswered vote has to outlive both it and
            // the restart.
            G::Data().Reset({});
            // The first game ends with this block, before the second one starts on the same
            // folder.
            device = game.LeaveFolder();
        }
        VotingGame game({.folder = device});
        // This game casts nothing itself, so the 3 votes are those of the one ticket spent before.
        game.SignIn();
        EXPECT_EQ(game.Votes(), 3);
    }
}

// They had an entry for each ticket, with the sum so far.
TEST(Votes, CountOnceWhenAnOlderVersionKeptThem) {
    struct Case {
        const char* id;
        std::vector<int> sums;
        int votes;
    };
    // A sum holds everything up to its ticket, while Votes is the 3 of that ticket alone. So {3,
    // 6} means 6 votes and not 9, and {44, 47} means 6 on top of the 41 that were there before.
    // Where only {47} is left, a single ticket of 3 still waits.
    for (const Case& c :
         {Case{"7", {3, 6}, 6}, Case{"41/told", {44, 47}, 6}, Case{"41/the first is counted", {47}, 3}}) {
        SCOPED_TRACE(c.id);
        std::string kept;
        for (int sum : c.sums)
            kept += CDebug::Join(kept.empty() ? "" : ",", R"({"Row":{"Id":")", c.id,
                                 R"(","CharacterId":1,"VoteId":1,"NumOfVote":)", sum, R"(},"Votes":3})");
        std::filesystem::path device;
        {
            VotingGame game;
            Preferences::SetText("UncountedVotes", "[" + kept + "]");
            // The text has to be on disk before the folder is left, because the next game reads it
            // from there.
            Preferences::FlushAndWait();
            device = game.LeaveFolder();
        }
        VotingGame game({.folder = device});
        game.SignIn();
        EXPECT_EQ(game.Votes(), c.votes);
    }
}

// Many tickets at the same time, each with a request of its own.
TEST(Votes, CountOnceWhicheverRequestsArrive) {
    // Of 60 requests, none, the first six or all but the last meet an error.
    for (size_t first : {0, 6, 59}) {  // those before are lost, or come last
        for (bool isLate : {false, true}) {
            SCOPED_TRACE(CDebug::Join(first, " ", isLate));
            VotingGame game;
            std::vector<FakeWeb::Request> late;
            // Keeps the request as well as failing it, so that it can reach the server later, out
            // of order.
            auto lose = [&](const FakeWeb::Request& request) {
                late.push_back(request);
                return FakeWeb::Response{"", 500};
            };
            for (size_t i = 0; i < first; ++i) {
                game.backend.On("CharacterVote", "vote", lose);
                game.ExpectError("Vote failed");
            }
            game.backend.On("CharacterVote", "vote",
                            [&](const FakeWeb::Request& request) { return game.server.Handle(request); });
            game.ticket->AddTickets(60);
            for (int i = 0; i < 60; ++i) game.Vote();
            game.Run(1_s);
            // The server now gets the early requests after the later ones, and the game hears
            // nothing of it. The sign-in may send the same votes again, yet 60 tickets of 3 have
            // to stay at 180.
            if (isLate)
                for (const FakeWeb::Request& request : late) game.server.Handle(request);
            game.SignIn();
            EXPECT_EQ(game.Votes(), 180);
        }
    }
}

TEST(Votes, AreSentOnceMoreAtEachSignInUntilTheServerResponds) {
    struct Case {
        const char* name;
        FakeWeb::Response response;
        size_t requests;
    };
    // A total of 1 is lower than the 3 votes cast, but it is a response, so the vote is settled
    // and not sent again.
    for (const Case& c :
         {Case{"the server is away", {"", 500}, 2}, Case{"it counts fewer", {Counted(1)}, 1}}) {
        SCOPED_TRACE(c.name);
        VotingGame game;
        game.backend.On("CharacterVote", "vote", c.response);
        // Each unanswered request brings an error: for two requests i runs over 1 and 2, for a
        // single answered one the loop does not run.
        for (size_t i = 1; i < 2 * c.requests - 1; ++i) game.ExpectError("Vote failed");
        game.ticket->AddTickets(1);
        game.Vote();
        game.Run(1_s);
        G::User().OnLoggedOn();
        // Ten seconds leave room for more attempts, so the number of requests shows that a sign-in
        // makes just one.
        game.Run(10_s);
        EXPECT_EQ(game.backend.Requests("CharacterVote", "vote").size(), c.requests);
    }
}

TEST(Votes, AreCountedAnewInAGameFromTheCloud) {
    VotingGame game;
    G::Data().UserData->CharacterVotes.clear();
    game.ticket->AddTickets(1);
    game.Vote();
    game.Run(1_s);
    // The new save knows nothing of the vote, so its 3 have to come back with the sign-in, and
    // only once.
    G::Data().UserData = std::make_shared<UserData>();  // saved before that vote
    game.SignIn();
    EXPECT_EQ(game.Votes(), 3);
}

// Neither hears from the server what others have voted before its player votes.
TEST(Votes, CountFromTwoDevicesWithTheSameSave) {
    VotingGame game;
    game.ticket->AddTickets(3);
    game.Vote();
    game.Run(1_s);
    UserData saved;
    // Goes through text and back because the votes are held by pointer, and a plain copy would
    // share them with the running game and follow its next vote.
    ReadJson(WriteJson(*G::Data().UserData), saved);
    game.Vote();
    game.Run(1_s);

    // From here the game plays the second device, whose save has the first vote but not the
    // second.
    G::Data().UserData->CharacterVotes = saved.CharacterVotes;
    Rebuild(G::Character());
    game.character = G::Character().Characters.front().get();
    // This device goes from 3 to 6 just as the other one did. The server must not take that for
    // the same vote sent twice: three tickets make 9.
    game.Vote();
    game.Run(1_s);
    EXPECT_EQ(game.Votes(), 9);
}

TEST(Votes, TakeTheServersRowsThatAreWhole) {
    VotingGame game;
    game.backend.On("CharacterVote", "fetch", {R"({"ResponseCode":0,"MessageType":"fetch","MessageBody":[
        {"Id":"1","CharacterId":0,"VoteId":1},{"Id":"2","CharacterId":2,"VoteId":0},
        {"Id":"3","CharacterId":2,"VoteId":1,"NumOfVote":8},
        {"Id":"4","CharacterId":3,"VoteId":1,"NumOfVote":-8}]})"});
    game.backend.On("CharacterVote", "fetch", {"{}"});  // somebody else's response
    G::Data().UserData->GetCharacterVoteSave(1, 1, 2);
    G::User().OnLoggedOn();
    game.Run(0.5_s);
    const auto& votes = G::Data().UserData->CharacterVotes;
    // Only the third row has a character, a vote and a count that is not negative. A size of 1
    // also means that no row from before the fetch remains.
    ASSERT_EQ(votes.size(), 1u);
    EXPECT_EQ(votes[0]->NumOfVote, 8);

    game.ExpectError("fetchCharacterVote failed");
    // The last response stays in force, so this fetch gets the empty one; it fails and leaves the
    // rows as they were.
    G::Character().FetchCharacterVote();
    game.Run(0.5_s);
    EXPECT_EQ(G::Data().UserData->CharacterVotes.size(), 1u);
}

TEST(Ratings, AreSentAndBringTheBestFirst) {
    VotingGame game;
    G::User().SetUserID("ann");
    std::vector<Character*> bestFirst;
    G::Character().OnFetchRateCompleted += [&](const std::vector<Character*>& all) { bestFirst = all; };
    // The last of the cast, so that only the rating can bring it to the front.
    Character* liked = G::Character().Characters.back().get();
    EXPECT_TRUE(G::Character().Rate(liked, 4));
    game.Run(2_s);
    ASSERT_EQ(bestFirst.size(), G::Character().Characters.size());
    EXPECT_EQ(bestFirst.front(), liked);
    ASSERT_TRUE(liked->IsRated());
    EXPECT_EQ(liked->CharacterRate->UserRate, 4);
    EXPECT_FALSE(bestFirst.back()->IsRated());

    bestFirst.clear();
    game.backend.On("CharacterRate", "fetch",
                    {.body = R"({"ResponseCode":0,"MessageBody":{"CharacterId":999}})"});
    // A request goes out for each character and each response names 999, so the error comes as
    // often as there are characters.
    for (size_t i = 0; i < G::Character().Characters.size(); ++i)
        game.ExpectError("Failed to get character '999' !!!");
    G::Character().FetchRateList();
    game.Run(2_s);
    EXPECT_TRUE(bestFirst.empty()) << "responses about nobody in the cast don't count";
}

// ---- Periods and tickets

TEST(VotingPeriods, FollowEachOther) {
    VotingGame game;
    auto& rows = G::GameDB().DB->VotingPeriodes;
    rows.clear();
    // The first two periods overlap from 20 to 31 January, and the start of the third cannot be
    // read as a time.
    for (const VotingPeriodeDB& row : {VotingPeriodeDB{1, "", "20240101 00:00:00", "20240131 23:59:59"},
                                       VotingPeriodeDB{2, "", "20240120 00:00:00", "20240229 23:59:59"},
                                       VotingPeriodeDB{3, "", "some day", "20990101 00:00:00"}})
        rows.push_back(std::make_shared<VotingPeriodeDB>(row));
    for (int build : {1, 2}) {
        game.ExpectError("never in force");
        Rebuild(G::Voting());
        // Three rows and the period with ID 0 make 4, and building again must not add another.
        EXPECT_EQ(G::Voting().VotingPeriodes.size(), 4u) << "build " << build;
    }
    struct Case {
        const char* time;
        int active, previous;
    };
    // A period includes its first and its last second. On 31 January both are open and the earlier
    // one holds; a second later 2 takes over with 1 before it. Outside all periods both IDs are 0,
    // even right after period 2.
    const Case cases[] = {
        {"20231231 23:59:59", 0, 0}, {"20240101 00:00:00", 1, 0}, {"20240131 23:59:59", 1, 0},
        {"20240201 00:00:00", 2, 1}, {"20240301 00:00:00", 0, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.time);
        DateTime time = *DateTime::Parse(c.time, "yyyyMMdd HH:mm:ss");
        EXPECT_EQ(G::Voting().GetVotingPeriode(time)->ID(), c.active);
        EXPECT_EQ(G::Voting().GetPreviousVotingPeriode(time)->ID(), c.previous);
    }
}

TEST(VotingTickets, CostWhatTheyAreWorth) {
    struct Case {
        double money;
        int count, tickets;
        double left;
    };
    // At a price of 10, 29 money buys nothing rather than two tickets. A count of 0 or -2 is
    // refused, so a negative purchase cannot pay money back.
    const Case cases[] = {{30, 3, 3, 0}, {29, 3, 0, 29}, {30, 0, 0, 30}, {30, -2, 0, 30}};
    VotingGame game;
    for (const Case& c : cases) {
        SCOPED_TRACE(CDebug::Join(c.count, " for ", c.money));
        G::Player().Save().Money = c.money;
        game.ticket->AddTickets(-game.ticket->NumOfTicket());
        EXPECT_EQ(G::Voting().BuyVotingTicket(1, c.count), c.tickets > 0);
        EXPECT_EQ(game.ticket->NumOfTicket(), c.tickets);
        EXPECT_EQ(G::Player().Money(), c.left);
    }
}
