/*
 * Checks whom the cast list holds, how an episode or a typed name narrows it, and in what order it
 * stands. The tests prepare the characters first, load the list, tap and type as a player would,
 * and then read the grid's cards.
 */
#include <gtest/gtest.h>

#include "characters/awards/UIMenuCharacterAward.h"
#include "support/CastGame.h"

// The list behind the awards' second tab: everybody, or who came in one episode.
TEST(Company, IsListedWholeOrByEpisode) {
    CastGame game;
    const int everybody = int(G::Character().Characters.size());
    const Chapter& chapter = *G::Chapter().GetChapter(ChapterManager::ChapterOneID);
    G::Episode().SetCurrentEpisode(G::Episode().GetEpisode(chapter.EpisodeID()));
    // These two belong to the current episode, which makes the 2 cards expected once the list goes
    // by episode.
    for (int id : {1, 2}) G::Character().GetCharacter(id)->Save().UnlockedOnChapterId = chapter.ID();
    game.Load("Awards/CastList");
    const VirtualizedGrid& cards = *game.Find("cards")->GetComponentInChildren<VirtualizedGrid>();
    EXPECT_EQ(cards.Count(), everybody) << "also those whom the player has not met";
    EXPECT_FALSE(game.IsShown("buttonNextEpisode"));

    auto find = [&](const char* name) {
        // Emptied first, so that the new name is not added to the one typed before.
        game.Get<InputField>("inputTextFind").SetText("");
        game.Tap("inputTextFind");
        game.Type(name);
    };
    // Each row goes on from the state the last one left. Upper and lower case find the same name,
    // and pressing a button empties the search field.
    const struct {
        const char *tap, *name;
        int cards;
    } steps[] = {
        {"buttonSort", nullptr, 2},
        {nullptr, "nobody", 0},
        {nullptr, "WREN", 1},
        {"buttonNextEpisode", nullptr, 0},
        {"buttonPreviousEpisode", nullptr, 2},
        {"buttonSort", nullptr, everybody},
        {nullptr, "wren", 1},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.tap ? step.tap : step.name);
        if (step.tap)
            game.Tap(step.tap);
        else
            find(step.name);
        EXPECT_EQ(cards.Count(), step.cards);
        EXPECT_EQ(game.IsShown("textNotification"), step.name && step.cards == 0) << "only for a search";
        EXPECT_EQ(game.Get<InputField>("inputTextFind").GetText(), step.name ? step.name : "");
    }
}

TEST(Company, StandsInTheOrderOfTheRankingUntilSomebodyIsLookedFor) {
    CastGame game;
    G::Character().Sort(CharacterField::Name, SortType::Descending);
    game.Load("Awards/CastList");
    auto first = [&] {
        game.Frame();
        SceneObject* card = game.Find("cards")->GetComponentInChildren<VirtualizedGrid>()->TileAt(0);
        return card->GetComponent<ButtonCharacterGallery>()->textName->GetText();
    };
    EXPECT_EQ(first(), "Zara Foxing");
    game.Tap("inputTextFind");
    game.Type("a");
    // "Zara Foxing" contains an "a" too, so Wren comes first only because a search leaves the
    // ranking's order.
    EXPECT_EQ(first(), "Wren Alder") << "the first of the cast";
}
