/*
 * Plays the card gallery as a player would, with taps and typing, and compares the active cards,
 * which Cards flattens into one string, with the string expected. The tests follow the star of a
 * new character, the search field and the notice that takes the place of an empty list.
 */
#include <gtest/gtest.h>

#include "support/FindDeep.h"
#include "support/GalleryGame.h"
#include "support/TrackedEvents.h"

namespace {

// The names on the cards, in their order; new ones with a star.
std::string Cards(const GalleryGame& game) {
    // Inactive children are skipped, so a hidden card counts as absent, and an empty string means
    // that no card shows.
    std::string names;
    SceneObject* content = game.Find("cards/content");
    for (SceneObject* card : content->Children())
        if (card->IsActive())
            names += game.TextOf(card->name + "/textName") +
                     (FindDeep(*card, "imageIsNew")->IsActive() ? "*, " : ", ");
    return names;
}

}  // namespace

TEST(CharacterGallery, MarksNewFacesUntilTheirCardIsRead) {
    GalleryGame game(3);
    game.OpenGallery();
    EXPECT_EQ(Cards(game), "Colophon *, Ottilie Fenn*, Wren Alder*, ")
        << "whom the player has not met has none";

    game.Tap("CharacterCard 1");
    ASSERT_TRUE(game.Opens("UIPopupCharacterCard"));
    EXPECT_EQ(game.TextOf("UIPopupCharacterCard/textName"), "Ottilie");
    // The list behind the popup loses the star without being opened again, and just for the card
    // tapped.
    EXPECT_EQ(Cards(game), "Colophon *, Ottilie Fenn, Wren Alder*, ");
    EXPECT_FALSE(G::Character().GetCharacter(2)->IsNew());
}

TEST(CharacterGallery, FindsPeopleByPartOfTheirName) {
    GalleryGame game(4);
    game.OpenGallery();
    // The result is dropped: the call is there so that the comparison below starts from this
    // point.
    TrackedEvents();
    game.Tap("inputTextFind");
    // The capitals find the "ld" inside "Alder", so neither letter case nor the start of a name
    // matters.
    game.Type("LD");
    game.Run(0.5_s);
    EXPECT_EQ(Cards(game), "Wren Alder*, ");
    EXPECT_FALSE(game.IsShown("textNotification"));
    EXPECT_EQ(TrackedEvents(), "UICharacterSearch\n");

    game.Type("x");
    game.Run(0.5_s);
    EXPECT_EQ(Cards(game), "");
    EXPECT_EQ(game.TextOf("textNotification"), "No card here. Everybody you meet in the story gets one.");
}

TEST(CharacterGallery, SaysHowCardsComeIntoIt) {
    GalleryGame game(0);
    game.OpenGallery();
    EXPECT_EQ(game.TextOf("textNotification"), "No card here. Everybody you meet in the story gets one.");
}
