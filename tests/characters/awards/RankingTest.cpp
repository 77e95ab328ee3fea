/*
 * Drives the award screen through a running game with a fake server: voting, searching, sorting,
 * tabs, countdown and the way back. Building a RankingGame fills the character and vote tables,
 * hands the votes to the server, fetches them back and waits for the list, so a test starts with
 * known ranks. Choose and Cast then act as the player would, and ShownNames and Character::Rank
 * tell what came of it. The two are checked separately, because the order of rows on the screen
 * may differ from the ranking. Much depends on time: the runs between the steps let fades and
 * climbs end, or deliberately stop in the middle of them.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "characters/CharacterManager.h"
#include "characters/VotingManager.h"
#include "characters/awards/UICharacterAward.h"
#include "core/records/db/GameDB.h"
#include "menus/UIManager.h"
#include "support/PlayerGame.h"
#include "support/RunningTutorial.h"

namespace {

// A ranking where everybody has another number of votes.
struct RankingGame : PlayerGame {
    // Adds characters until there are `candidates` of them; if the records already hold that many,
    // none is added. The tables must be complete before Rebuild, and the votes must be with the
    // server before they are fetched.
    explicit RankingGame(int candidates = 10) {
        StartAtHome();
        for (int id = 100; int(G::GameDB().DB->Characters.size()) < candidates; ++id) AddCandidate(id);
        Rebuild(G::Character());
        Run(0.1_s);
        for (const std::unique_ptr<Character>& character : G::Character().Characters) {
            auto row = character->GetCharacterVoteSave(G::Voting().Votes.front()->ID());
            // Neighbours are one vote apart: the first has 2000, the fourth 1997, the tenth 1991.
            // The tests reckon with these steps.
            row->NumOfVote = 2000 - int(order.size());
            order.push_back(character.get());
        }
        server.saved.Write("votes", "awards", G::Data().UserData->CharacterVotes);
        G::Character().FetchCharacterVote();
        G::UI()->ChangeState(StateMenu::characterAward);
        // A constructor cannot use ASSERT, so a screen that does not open ends the test with an
        // exception.
        if (!RunUntil([this] { return IsShown("panelVoteList") && !IsShown("PanelLoading"); }))
            throw std::runtime_error("the awards do not open");
        Run(1_s);
    }

    AwardRanking& Ranking() { return Get<AwardRanking>("panelVoteList"); }
    ClimbingList& Rows() { return *Ranking().containerAwardCharacterItem; }
    UICharacterAward& Screen() { return Get<UICharacterAward>("screen"); }
    // Ranks count from 1 and are those at the beginning. After a vote, At(1) is still the one who
    // led at first, which lets tests name who was overtaken.
    Character& At(int rank) { return *order[size_t(rank - 1)]; }

    // In the order in which they are seen.
    std::vector<std::string> ShownNames() {
        // The map sorts by the negated height, and y grows upwards, so the topmost row comes
        // first. Rows without a tile at the moment are left out, hence a long list yields only a
        // part of its names.
        std::map<float, std::string> names;
        for (int i = 0; i < Rows().Count(); ++i)
            if (SceneObject* row = Rows().TileAt(i))
                names[-row->AnchoredPosition().y] =
                    row->GetComponent<ButtonAwardCharacterItem>()->character->Name();
        std::vector<std::string> shown;
        for (auto& [place, name] : names) shown.push_back(name);
        return shown;
    }

    void Choose(int rank) {
        // `rank` is really the place in the list as it is now: after a search or a sort by name, 1
        // means the first row shown. Scrolling comes first because a row out of sight may have no
        // tile to tap.
        Rows().ScrollTo(rank - 1);
        Run(0.5_s);
        TapAt(*Rows().TileAt(rank - 1));
        Run(1.5_s);
    }
    // As a player does it, until the result has been told.
    void Cast(const char* ticket, int count) {
        // The ticket's number is the seventh character of its name, so "ticket1" gives 1. This
        // reads a single digit only.
        G::Voting().GetVotingTicket(ticket[6] - '0')->AddTickets(count);
        for (int i = 0; i < count; ++i) Tap(ticket);
        Tap("buttonVote");
        RunUntil([this] { return !Screen().isAnimating; });
        ClosePopups();  // of a new level
        Run(1_s);
    }

private:
    // A candidate needs both a character and a portrait whose CharId points to it. The engine
    // learns of them only at the Rebuild that follows.
    static void AddCandidate(int id) {
        auto character = std::make_shared<CharacterDB>();
        character->Id = id;
        character->FirstName = "Reader";
        character->LastName = std::to_string(id);
        G::GameDB().DB->Characters.push_back(character);
        auto portrait = std::make_shared<ExpressionDB>();
        portrait->Id = std::to_string(id) + "-1-1";
        portrait->CharId = id;
        portrait->AppearanceId = 1;
        portrait->AssetName = "wren-calm";
        G::GameDB().DB->Expressions.push_back(portrait);
    }

    // Borrowed pointers, since the characters belong to G::Character(). The list is not sorted
    // again after a vote.
    std::vector<Character*> order;  // at the beginning
};

}  // namespace

// They climb past the others and then say how far, and nothing jumps.
TEST(AwardRanking, LetsTheFavouriteClimb) {
    // The fourth has 1997 votes, and four more make 2001, enough for the first place. The fifth
    // gets from 1996 to 2000, which only equals the leader, so the second place is expected:
    // whoever had the number before stays in front. The same holds for the sixtieth, with 1941 +
    // 59 = 2000. The slow frames of the third case show that the climb keeps its pace when frames
    // are long.
    const struct {
        int candidates, from, votes, to;
        double frameTime;
    } cases[] = {
        {10, 4, 4, 1, 1 / 60.}, {10, 2, 2, 1, 1 / 60.}, {10, 5, 4, 2, 1 / 12.}, {100, 60, 59, 2, 1 / 60.}};
    for (const auto& c : cases) {
        SCOPED_TRACE("from " + std::to_string(c.from) + " to " + std::to_string(c.to));
        RankingGame game(c.candidates);
        Character& climber = game.At(c.from);
        for (int i = 0; c.candidates > 10 && i < c.votes; ++i)
            game.ExpectError("Vote failed");  // the server does not know the others
        game.Choose(c.from);
        game.Cast("ticket1", c.votes);
        game.Tap("buttonVoteClose");
        game.Run(0.6_s);  // until the ballot is gone

        const SceneObject* row = game.Rows().Climber();
        // The resting place of the row with the new rank. The qualified name takes the base grid's
        // answer, whatever ClimbingList may do with positions during a climb.
        const float goal = game.Rows().VirtualizedGrid::PositionOf(c.to - 1).y;
        // At 60 frames a second this allows 25 units in a frame, at 12 frames a second 125. A
        // larger step would be seen as a jump.
        const float pace = 1500 * float(c.frameTime);  // units in a frame
        float last = row->AnchoredPosition().y;
        EXPECT_LT(last, goal - 100) << "begins where it was";
        while (game.Screen().isAnimating) {
            game.Frame(c.frameTime);
            float now = row->AnchoredPosition().y;
            EXPECT_GE(now, last);
            EXPECT_LE(now - last, pace);
            last = now;
            auto& item = *row->GetComponent<ButtonAwardCharacterItem>();
            // The text with the gain may become visible only when the row has arrived; from 4 to 1
            // it reads "+3".
            if (item.textRankUp->color.a > 0.01f) {
                EXPECT_EQ(item.textRankUp->GetText(), "+" + std::to_string(c.from - c.to));
                EXPECT_FLOAT_EQ(now, goal);
            }
        }
        EXPECT_FLOAT_EQ(last, goal);
        EXPECT_EQ(climber.Rank, c.to);
        std::vector<std::string> shown = game.ShownNames();
        EXPECT_EQ(shown[size_t(c.to - 1)], climber.Name());
        EXPECT_EQ(shown[size_t(c.to)], game.At(c.to).Name()) << "had this place before";
    }
}

// Then rows and ranks tell different stories.
TEST(AwardRanking, ShowsEverybodyAgainAfterASearch) {
    RankingGame game;
    Character& climber = game.At(4);
    game.Tap("panelVoteList/inputTextFind");
    // The first name has to be unique for this. The added candidates are all called "Reader" and
    // would be found together.
    game.Type(climber.FirstName());
    game.Tap("panelVoteList/buttonFind");
    game.Run(0.5_s);
    EXPECT_EQ(game.ShownNames(), std::vector{climber.Name()});
    EXPECT_EQ(climber.Rank, 4);

    // The only row left is the climber's, so place 1 picks the character of rank 4. Four votes
    // bring it from 1997 to 2001, past the other three.
    game.Choose(1);
    game.Cast("ticket1", 4);
    game.Tap("buttonVoteClose");
    game.Run(1.1_s);
    EXPECT_FALSE(game.Screen().isAnimating);
    // The result can only be shown in the full list, so the search is expected to be emptied after
    // the vote, and all ten rows to be back.
    EXPECT_EQ(game.TextOf("panelVoteList/textWidget"), "");
    EXPECT_EQ(game.Rows().Count(), 10);
    std::vector<std::string> first{climber.Name(), game.At(1).Name(), game.At(2).Name(), game.At(3).Name()};
    std::vector<std::string> shown = game.ShownNames();
    shown.resize(4);
    EXPECT_EQ(shown, first);
}

TEST(AwardRanking, KeepsTheRanksWhenSortedByName) {
    RankingGame game;
    game.Tap("buttonOrder");
    game.Run(0.5_s);
    std::vector<std::string> shown = game.ShownNames();
    EXPECT_TRUE(std::ranges::is_sorted(shown));
    // Sorting moves only the rows. Ranks still follow the votes.
    for (int rank = 1; rank <= 10; ++rank) EXPECT_EQ(game.At(rank).Rank, rank);

    game.Choose(1);
    game.Tap("buttonVoteClose");
    game.Run(1.5_s);
    EXPECT_EQ(game.ShownNames(), shown) << "after a look at the ballot";
    game.Tap("buttonOrder");
    game.Run(0.5_s);
    EXPECT_EQ(game.ShownNames().front(), game.At(1).Name());

    game.Tap("panelVoteList/inputTextFind");
    // Typing alone narrows the list here; buttonFind is not pressed.
    game.Type("nobody");
    EXPECT_TRUE(game.IsShown("panelVoteList/textNotification"));
    EXPECT_EQ(game.Rows().Count(), 0);
}

TEST(AwardRanking, IsFoundAsItWasLeft) {
    RankingGame game;
    game.Rows().ScrollTo(8);
    game.Run(0.5_s);
    // The position of the list's content says how far it is scrolled. It must be the same after
    // the ballot has been opened and closed.
    const Vector2 place = game.Rows().object->AnchoredPosition();
    game.TapAt(*game.Rows().TileAt(8));
    game.Frames(5);
    game.TapAt(*game.Find("tabCast"));  // it fades already
    game.Run(1.5_s);
    game.Tap("buttonVoteClose");
    game.Run(1.5_s);
    EXPECT_TRUE(game.IsShown("panelVoteList"));
    EXPECT_EQ(game.Rows().object->AnchoredPosition(), place);
    // The same tab that ignored the tap during the fade opens its panel now that the screen is at
    // rest.
    game.Tap("tabCast");
    EXPECT_TRUE(game.IsShown("panelCast"));
}

TEST(AwardRanking, TakesNoOtherCategoryWhileSomethingMoves) {
    RankingGame game;
    AwardRanking& ranking = game.Ranking();
    auto buttons = ranking.containerAwardCategory->GetComponentsInChildren<ButtonAwardCategory>();
    ASSERT_GE(buttons.size(), 2u);
    // Set by hand, so that the block is tested without a real climb. The tap must change neither
    // button; after the flag is cleared, the same tap moves the choice, the ranking's vote and the
    // title together.
    game.Screen().isAnimating = true;
    game.TapAt(*buttons[1]->object);
    EXPECT_FALSE(buttons[1]->IsActive());
    EXPECT_TRUE(buttons[0]->IsActive());

    game.Screen().isAnimating = false;
    game.TapAt(*buttons[1]->object);
    EXPECT_TRUE(buttons[1]->IsActive());
    EXPECT_FALSE(buttons[0]->IsActive());
    EXPECT_EQ(ranking.vote, buttons[1]->Vote);
    EXPECT_EQ(game.TextOf("textTitleVote1"), buttons[1]->Vote->Title());
}

TEST(AwardRanking, ListsCandidatesAlsoWhileATutorialRuns) {
    RankingGame game;
    G::UI()->ChangeState(StateMenu::home);
    game.Run(3_s);
    // Lasts until the end of the test, so the screen is opened and filled while the tutorial runs.
    RunningTutorial tutorial;
    G::UI()->ChangeState(StateMenu::characterAward);
    game.Run(4_s);
    EXPECT_EQ(game.Rows().Count(), 10);
}

// Votes are fetched at the sign-in, and the game may run on into the next season.
TEST(AwardRanking, AsksOnceForTheVotesOfANewSeason) {
    for (bool hasBegun : {true, false}) {
        SCOPED_TRACE(hasBegun);
        RankingGame game;
        G::UI()->ChangeState(StateMenu::home);
        game.Run(3_s);
        game.SetDate("20241215 12:00:00");
        // Without votes the server answers with an empty list. That has to count as an answer too,
        // or each new sorting would ask again.
        if (!hasBegun)
            game.backend.On("CharacterVote", "fetch",
                            {R"({"ResponseCode":0,"MessageType":"fetch","MessageBody":[]})"});
        auto timesAsked = [&] { return game.backend.Requests("CharacterVote", "fetch").size(); };
        // Taken after the change of date but before the screen opens, so the one request allowed
        // is that of the opening.
        const size_t before = timesAsked();
        G::UI()->ChangeState(StateMenu::characterAward);
        game.Run(4_s);
        auto& first = *game.Rows().TileAt(0)->GetComponent<ButtonAwardCharacterItem>();
        EXPECT_EQ(first.textTotalVote->GetText() != "0", hasBegun);
        for (int i = 0; i < 2; ++i) {
            game.Tap("buttonOrder");
            game.Run(1_s);
        }
        EXPECT_EQ(timesAsked(), before + 1);
    }
}

TEST(AwardRanking, CountsDownToTheEndOfTheSeason) {
    RankingGame game;
    // All periods are moved into the past first, so that only the front one, changed below, can be
    // running.
    for (const auto& row : G::GameDB().DB->VotingPeriodes)
        row->StartTime = row->EndTime = "20200101 00:00:00";
    VotingPeriodeDB& season = *G::GameDB().DB->VotingPeriodes.front();
    season.StartTime = "20260101 00:00:00";
    season.EndTime = "20270301 00:00:00";
    // From 26 December 21:55 to 1 March 00:00 there are 64 days, 2 hours and 5 minutes. Thirty
    // seconds before the end are less than a minute and show zeros, and after the end nothing
    // becomes negative.
    const struct {
        const char *now, *days, *hours, *minutes;
    } cases[] = {{"20261226 21:55:00", "64", "02", "05"},
                 {"20270228 23:59:30", "00", "00", "00"},
                 {"20270301 00:00:05", "00", "00", "00"}};
    for (const auto& c : cases) {
        game.SetDate(c.now);
        game.Ranking().UpdateCharacterList();
        game.Frame();
        EXPECT_EQ(game.TextOf("textDay"), c.days) << c.now;
        EXPECT_EQ(game.TextOf("textHour"), c.hours) << c.now;
        EXPECT_EQ(game.TextOf("textMinute"), c.minutes) << c.now;
    }
}

TEST(AwardScreen, LeadsBackStepByStep) {
    RankingGame game;
    // Waits longer than the fades take, then checks that the named panel is shown and the other
    // two are not. The status panel is hidden in the lobby alone.
    const auto shows = [&](const char* panel) {
        game.Run(1.2_s);
        for (const char* each : {"lobby", "panelSetVote", "panelShopVoteTicket"})
            EXPECT_EQ(game.IsShown(each), std::string(each) == panel) << each << " instead of " << panel;
        EXPECT_EQ(game.IsShown("panelStatus"), std::string(panel) != "lobby") << panel;
    };
    shows("lobby");
    game.Choose(2);
    shows("panelSetVote");
    game.Tap("buttonBuyVote");
    shows("panelShopVoteTicket");
    game.Key("Escape");
    shows("panelSetVote");
    game.Key("Escape");
    game.Run(0.6_s);
    // The Escape before has already started the way to the lobby. If this one counted as well, it
    // would lead on to home, and the check for the lobby would fail.
    game.Key("Escape");  // does nothing while the panels fade
    shows("lobby");
    game.Key("Escape");
    game.Run(3_s);
    EXPECT_EQ(G::UI()->currentStateMenu, StateMenu::home);
    EXPECT_TRUE(game.IsShown("panelStatus"));
}
