/*
 * Checks how characters and their portraits are looked up, unlocked, ranked and sold. Each test
 * replaces the tables and the user data with a few rows of its own and rebuilds the manager, which
 * otherwise would go on working with the former cast. Results are turned into short texts of names
 * or IDs, so that order and content are compared at once. Saved state outlives a rebuild, and the
 * tests of unlocking depend on that.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "support/CastGame.h"

namespace {

// A running game with a cast of the test's own.
struct OwnCast : CastGame {
    struct Portrait {
        const char* id;
        int character, outfit;
    };

    // The order matters: the tables are filled first, then the saved state is emptied so that
    // nothing is bought or unlocked, and the rebuild comes last because it reads both. Every
    // portrait costs 30 of Money.
    OwnCast(std::vector<CharacterDB> characters, std::vector<Portrait> portraits = {}) {
        GameDB& db = *G::GameDB().DB;
        db.Characters.clear();
        db.Expressions.clear();
        for (const CharacterDB& row : characters) db.Characters.push_back(std::make_shared<CharacterDB>(row));
        for (const Portrait& portrait : portraits)
            db.Expressions.push_back(
                std::make_shared<ExpressionDB>(ExpressionDB{.Id = portrait.id,
                                                            .CharId = portrait.character,
                                                            .AppearanceId = portrait.outfit,
                                                            .AssetName = std::string("Picture") + portrait.id,
                                                            .Price = 30,
                                                            .CurrencyType = CurrencyType::Money}));
        G::Data().UserData = std::make_shared<UserData>();
        Rebuild(G::Character());
    }
};

// Each name is followed by a space, the last one too, so expected texts end with one.
std::string Names(const std::vector<Character*>& characters) {
    std::string names;
    for (const Character* character : characters) names += character->FirstName() + " ";
    return names;
}

// A character without a portrait gives null, which is shown as "none".
std::string IdOf(const CharExpression* expression) {
    return expression ? expression->ID() : "none";
}

}  // namespace

TEST(Cast, KnowsWhichPortraitsAreFree) {
    struct Case {
        const char* id;
        int outfit;
        bool isFree;
    };
    // Free are the portraits of outfit 1 whose last number is 0 or 1. "7-1-2" fails by its number,
    // "7-2-1" by its outfit, and an ending that is empty or no number counts as not free instead
    // of as 0.
    const Case cases[] = {
        {"7-1-0", 1, true},  {"7-1-1", 1, true},  {"7-1-2", 1, false},
        {"7-2-1", 2, false}, {"7-1-x", 1, false}, {"7-1-", 1, false},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.id);
        OwnCast game({{.Id = 7}}, {{c.id, 7, c.outfit}});
        CharExpression* portrait = G::Character().GetExpression(c.id);
        ASSERT_TRUE(portrait);
        EXPECT_EQ(portrait->Bought(), c.isFree);
        EXPECT_EQ(portrait->ExpressionType, c.isFree ? ExpressionType::Default : ExpressionType::Normal);
        // Without a choice a character wears a free portrait or none at all; one that has to be
        // bought is not put on by itself.
        EXPECT_EQ(IdOf(G::Character().GetCharacter(7)->Expression()), c.isFree ? c.id : "none");
    }
}

TEST(Cast, WearsThePortraitThatWasChosenLast) {
    // The rows are out of order on purpose: "7-1-1" stands before "7-1-0", so the first free one
    // is decided by the table and not by the lowest number.
    OwnCast game({{.Id = 7}}, {{"7-2-5", 7, 2}, {"7-1-1", 7, 1}, {"7-1-0", 7, 1}});
    Character& character = *G::Character().GetCharacter(7);
    EXPECT_EQ(IdOf(character.Expression()), "7-1-1") << "the first free one";
    G::Character().GetExpression("7-2-5")->Use();
    EXPECT_EQ(IdOf(character.Expression()), "7-2-5");
    // No row has this ID. The saved choice is then passed over and the first free portrait is worn
    // again.
    character.Save().ExpressionId = "7-2-6";
    EXPECT_EQ(IdOf(character.Expression()), "7-1-1") << "an update has taken the chosen one away";
}

TEST(Cast, FindsCharactersAndPortraits) {
    OwnCast game({{.Id = 2, .FirstName = "Wren", .LastName = "Alder"}, {.Id = 1, .FirstName = "Ansel"}},
                 {{"2-1-1", 2, 1}, {"2-2-1", 2, 2}, {"1-1-1", 1, 1}});
    CharacterManager& cast = G::Character();
    // The table has Wren before Ansel. SortedCharacters turns that round, while Find keeps the
    // order of the table.
    EXPECT_EQ(Names(cast.SortedCharacters), "Ansel Wren ");
    EXPECT_EQ(cast.GetCharacter(1)->Rank, 1);
    EXPECT_EQ(Names(cast.Find("")), "Wren Ansel ");
    // The text runs from the end of "Wren" into "Alder", so the search covers first and last name
    // joined by a space and ignores case.
    EXPECT_EQ(Names(cast.Find("N ALD")), "Wren ");
    // An unknown episode does not narrow the search, which then goes by the name alone.
    EXPECT_EQ(Names(cast.FindByEpisode(-5, "sel")), "Ansel ") << "no such episode";

    EXPECT_EQ(IdOf(cast.GetExpressionByAssetName("pictuRE2-2-1")), "2-2-1");
    // Outfit 0 means all outfits of the character. Character 0 means the whole cast, and the
    // outfit is then ignored: only one row has outfit 2, yet all three come back.
    EXPECT_EQ(cast.GetExpressions(2, 0).size(), 2u);
    EXPECT_EQ(cast.GetExpressions(2, 2).size(), 1u);
    EXPECT_EQ(cast.GetExpressions(0, 2).size(), 3u);
    EXPECT_EQ(cast.GetAuraColor(-1), Color(0, 0, 0));
}

TEST(Cast, IsKnownByTheChapterThatUnlockedIt) {
    OwnCast game({{.Id = 2, .FirstName = "Wren"}, {.Id = 1, .FirstName = "Ansel"}});
    Chapter& chapter = *G::Chapter().GetChapter(ChapterManager::ChapterOneID);
    // Unlocks the character as well, and this is saved: after the rebuild below Ansel is still
    // unlocked.
    chapter.AddCharacter(*G::Character().GetCharacter(1));
    EXPECT_EQ(Names(G::Character().FindByEpisode(chapter.EpisodeID(), "")), "Ansel ");

    Rebuild(G::Character());
    Character* ansel = G::Character().GetCharacter(1);
    EXPECT_TRUE(ansel->Unlocked());
    EXPECT_TRUE(ansel->IsNew());
    // The chapter outlives the rebuild, so its list must be renewed and not added to; otherwise
    // the character would stand in it twice or as a stale pointer.
    EXPECT_EQ(std::count(chapter.Characters.begin(), chapter.Characters.end(), ansel), 1);

    // Another player's data in which only Wren was unlocked here. The rebuild has to remove Ansel
    // from the chapter, not just add Wren.
    G::Data().UserData = std::make_shared<UserData>();
    G::Data().UserData->GetCharacterSave(2)->UnlockedOnChapterId = chapter.ID();
    Rebuild(G::Character());
    ASSERT_EQ(chapter.Characters.size(), 1u);
    EXPECT_EQ(chapter.Characters.front()->FirstName(), "Wren");
    EXPECT_TRUE(chapter.Characters.front()->JustUnlocked);
}

TEST(Cast, RanksByVotes) {
    struct Votes {
        int id, votes;
        double time;
    };
    // In the second case A and C both have 5 votes, but C had them at 8 and A at 9, so C leads;
    // B's early time does not help its 3 votes. With equal times, or with no votes at all, the ID
    // decides.
    const struct {
        const char* name;
        std::vector<Votes> votes;
        const char* order;
    } cases[] = {
        {"most votes first", {{1, 3, 5}, {2, 9, 5}, {3, 5, 5}}, "B C A "},
        {"then who had them earlier", {{1, 5, 9}, {2, 3, 1}, {3, 5, 8}}, "C A B "},
        {"then the lower ID", {{3, 5, 8}, {2, 5, 8}, {1, 5, 8}}, "A B C "},
        {"those without votes last", {{2, 1, 8}}, "B A C "},
    };
    // The rows come as C, A, B, an order that no case expects, so an unsorted result cannot pass.
    OwnCast game({{.Id = 3, .FirstName = "C"}, {.Id = 1, .FirstName = "A"}, {.Id = 2, .FirstName = "B"}});
    Vote* vote = G::Voting().Votes.front().get();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        // Votes of the former case would otherwise still count for characters that this case
        // leaves out.
        G::Data().UserData->CharacterVotes.clear();
        for (const Votes& each : c.votes) {
            auto row = G::Character().GetCharacter(each.id)->GetCharacterVoteSave(vote);
            row->NumOfVote = each.votes;
            row->VoteTime = each.time;
        }
        G::Character().Sort(vote, SortType::Descending);
        EXPECT_EQ(Names(G::Character().SortedCharacters), c.order);
        // Winners are ranked by the same rules as the sorted list, and characters without votes
        // are included at the end.
        std::vector<Character*> winners =
            G::Character().GetWinner(vote->ID(), G::Voting().CurrentVotingPeriode()->ID());
        EXPECT_EQ(Names(winners), c.order);
    }
}

TEST(Cast, SellsAPortraitOnce) {
    OwnCast game({{.Id = 7}}, {{"7-1-2", 7, 1}});
    int sold = 0;
    G::Character().OnBuyExpression += [&] { ++sold; };
    // The short run after each purchase gives the event time to arrive before sold is read.
    auto buy = [&] {
        bool isBought = G::Character().BuyExpression("7-1-2");
        game.Run(0.2_s);
        return isBought;
    };
    // One short of the price of 30, so nothing is sold. With 70 the first purchase leaves 40,
    // which would pay for another, so the second refusal comes from owning the portrait already.
    G::Player().Save().Money = 29;
    EXPECT_FALSE(buy());
    G::Player().Save().Money = 70;
    EXPECT_TRUE(buy());
    EXPECT_FALSE(buy());
    EXPECT_EQ(G::Player().Money(), 40);
    EXPECT_EQ(sold, 1);
}
