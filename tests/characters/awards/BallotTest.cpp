/*
 * Plays the ballot on which tickets are gathered in a cart and cast for a candidate. The fixture
 * gives two characters 110 and 112 votes, hands out tickets and opens the ballot for the one
 * behind. A tap on a ticket only fills the cart; the vote button spends the tickets and counts
 * them at once, and the animation that follows merely shows the result.
 */
#include <gtest/gtest.h>

#include "characters/awards/UICharacterAward.h"
#include "economy/player/PlayerManager.h"
#include "platform/data/Preferences.h"
#include "support/CastGame.h"

namespace {

// A candidate of two votes behind the first, and a player who owns some tickets of 1, 3 and 20 votes.
struct BallotGame : CastGame {
    BallotGame() {
        screen = Make(R"({ "at": "stretch", "UICharacterAward": {},
                           "children": [{ "name": "panelSetVote", "template": "Awards/Ballot" }] })")
                     ->GetComponent<UICharacterAward>();
        ballot = screen->panelSetVote;
        award = G::Voting().Votes.front().get();
        candidate = G::Character().GetCharacter(1);
        for (auto [id, votes] : {std::pair{1, 110}, {2, 112}})
            G::Character().GetCharacter(id)->GetCharacterVoteSave(award)->NumOfVote = votes;
        // The server gets the same counts before the fetch, whose rows would otherwise replace the
        // 110 and 112 set above.
        server.saved.Write("votes", "awards", G::Data().UserData->CharacterVotes);
        G::Character().FetchCharacterVote();
        Run(0.5_s);
        for (auto [id, count] : {std::pair{1, 2}, {2, 1}, {3, 0}, {4, 1}}) Own(id, count);
        Choose();
    }

    static void Own(int id, int count) {
        VotingTicket& ticket = *G::Voting().GetVotingTicket(id);
        ticket.AddTickets(count - ticket.NumOfTicket());
    }
    static int Owned(int id) { return G::Voting().GetVotingTicket(id)->NumOfTicket(); }
    void Choose() {
        // Sorting comes first, because the ballot takes the candidate's rank from this order: 110
        // behind 112 is the second place.
        G::Character().Sort(award, SortType::Descending);
        ballot->RefreshMenuSetVote(*candidate, *award);
        Frame();
    }
    int Votes() const { return candidate->GetNumOfVote(award); }

    UICharacterAward* screen;
    AwardBallot* ballot;
    Vote* award;
    Character* candidate;
};

}  // namespace

TEST(Ballot, TakesNoMoreTicketsThanThereAre) {
    BallotGame game;
    // The third tap on ticket1 finds both already in the cart. ticket4 makes 2 + 20 = 22, ticket3
    // is not owned, and the reset gives both of ticket1 back.
    const struct {
        const char* tap;
        const char *total, *left;
    } steps[] = {
        {"ticket1", "1", "Left : 1"},  {"ticket1", "2", "Left : 0"},  {"ticket1", "2", "Left : 0"},
        {"ticket4", "22", "Left : 0"}, {"ticket3", "22", "Left : 0"}, {"buttonVoteReset", "0", "Left : 2"},
        {"ticket2", "3", "Left : 2"},
    };
    for (const auto& step : steps) {
        game.Tap(step.tap);
        EXPECT_EQ(game.TextOf("textTotalVote"), step.total) << step.tap;
        EXPECT_EQ(game.TextOf("ticket1/textRemaining"), step.left) << step.tap;
    }
    EXPECT_EQ(BallotGame::Owned(1), 2) << "nothing is spent yet";
}

TEST(Ballot, CastsItsTicketsOnceAndTellsOfIt) {
    BallotGame game;
    const double money = G::Player().Money(), exp = G::Player().TotalExp();
    for (const char* ticket : {"ticket1", "ticket1", "ticket2"}) game.Tap(ticket);
    game.Tap("buttonVote");
    // Pressed again while the first vote is still being shown: neither call may spend or count
    // anything more.
    game.ballot->UI_PressedVote();
    game.ballot->UI_PressedVoteItem(3);
    // 110 and the cart's 1 + 1 + 3.
    EXPECT_EQ(game.Votes(), 115) << "at once, whatever happens to the animation";
    EXPECT_EQ(BallotGame::Owned(1) + BallotGame::Owned(2), 0);
    EXPECT_EQ(BallotGame::Owned(4), 1);
    EXPECT_EQ(Preferences::GetRecord<UserData>("UserData")->GetVotingTicketSave(1)->NumOfTicket, 0)
        << "who ends the game now has cast them all the same";
    // Five votes were cast, each for 25 money and 5 experience.
    EXPECT_EQ(G::Player().Money(), money + 5 * 25);
    EXPECT_EQ(G::Player().TotalExp(), exp + 5 * 5);

    game.Run(1.1_s);
    EXPECT_TRUE(game.screen->isAnimating);
    game.Run(7_s);
    EXPECT_FALSE(game.screen->isAnimating);
    EXPECT_EQ(game.TextOf("textTotalVoteResult"), "115 points");
    EXPECT_EQ(game.TextOf("textRewardValue"), "125");
    EXPECT_TRUE(game.IsShown("imageTrophy")) << "from the second place to the first";
    EXPECT_TRUE(game.ballot->IsRankChanged());
    EXPECT_EQ(game.ballot->RankBefore(), 2);

    // Choosing the candidate again starts from the new order, so the change of rank is forgotten.
    game.Choose();
    EXPECT_FALSE(game.ballot->IsRankChanged());
    game.ballot->UI_PressedVote();
    EXPECT_FALSE(game.screen->isAnimating) << "the cart is empty";
    EXPECT_EQ(game.Votes(), 115);
}

TEST(Ballot, LosesNothingWhenItsSceneClosesInTheMiddle) {
    BallotGame game;
    game.Tap("ticket4");
    game.Tap("buttonVote");
    game.Run(1.5_s);
    game.screen->object->Destroy();
    // The 20 votes were added to the 110 when the button was pressed, so they do not depend on the
    // animation reaching its end.
    EXPECT_EQ(game.Votes(), 130);
}

TEST(Ballot, CastsOnlyWhatThePlayerOwns) {
    BallotGame game;
    game.Tap("ticket1");
    game.Tap("ticket4");
    // The ticket goes after it was put into the cart, so only ticket1 counts and 110 becomes 111.
    BallotGame::Own(4, 0);
    game.Tap("buttonVote");
    EXPECT_EQ(game.Votes(), 111);
    game.Run(3_s);
    EXPECT_EQ(game.TextOf("textTotalVoteResult"), "111 points");
}
