/*
 * Checks that a grid shows the right tiles while it makes far fewer objects than it has entries.
 * The fixture hands over the callback that writes a tile's text; the tests then call Show,
 * ScrollTo or Refresh, let time pass and compare Seen, read from the tiles on the screen, with the
 * expected Texts.
 */
#include "ui/widgets/VirtualizedGrid.h"

#include <gtest/gtest.h>

#include "platform/ui/Text.h"
#include "support/TestGame.h"

// A window of 400 x 300 onto tiles of 100 x 100 that say their index.
class VirtualizedGridTest : public testing::Test {
protected:
    // The members are built in this order: the game first, then the list, in which grid is looked
    // up.
    TestGame game;
    SceneObject* list = game.Make(R"({ "name": "list", "template": "tiles", "size": [400, 300],
        "content/VirtualizedGrid": { "cellSize": [100, 100] } })");
    SceneObject* source = game.Make(R"({ "name": "tile", "active": false, "Text": "" })");
    VirtualizedGrid& grid = game.Get<VirtualizedGrid>("list/content");
    // Read by the callback at each call, so a changed prefix reveals which tiles were filled anew.
    std::string prefix = "at ";

    void SetUp() override {
        grid.SetUp<Text>(source->GetComponent<Text>(),
                         [this](Text& tile, int index) { tile.SetText(prefix + std::to_string(index)); });
    }

    // From the upper left, as a player reads them.
    std::vector<std::string> Seen() {
        // The map sorts by its key: y grows upwards, so its negative puts the top row first, then
        // x goes from left to right.
        std::map<std::pair<int, int>, std::string> seen;
        Rect window = TestGame::PlaceOf(*list);
        for (SceneObject* tile : grid.object->Children()) {
            Vector2 at = TestGame::MiddleOf(*tile);
            // Rows that wait outside the window have their middle beyond its edge and don't count.
            if (tile->IsActive() && at.y > window.y && at.y < window.y + window.height)
                seen[{-int(at.y), int(at.x)}] = tile->GetComponent<Text>()->GetText();
        }
        std::vector<std::string> texts;
        for (auto& [at, text] : seen) texts.push_back(text);
        return texts;
    }
    std::vector<std::string> Texts(int first, int end) {
        std::vector<std::string> texts;
        for (int index = first; index < end; ++index) texts.push_back(prefix + std::to_string(index));
        return texts;
    }
};

TEST_F(VirtualizedGridTest, ShowsWhatIsInViewAndMakesLittleMore) {
    grid.Show(1000);
    game.Run(1_s);
    EXPECT_EQ(Seen(), Texts(0, 12));

    for (int index : {500, 999, 40, 0}) {
        grid.ScrollTo(index);
        game.Run(0.5_s);
        // The row asked for lands in the middle of three. Index 500 is in row 125, so 124 comes
        // first; 999 would give 248, but the last three of 250 rows begin at 247.
        int firstRow = std::clamp(index / 4 - 1, 0, 247);
        EXPECT_EQ(Seen(), Texts(firstRow * 4, firstRow * 4 + 12)) << "around " << index;
    }
    EXPECT_LE(grid.object->ChildCount(), 20) << "a row above and one below the window wait";
}

TEST_F(VirtualizedGridTest, FollowsWhatItIsToShow) {
    grid.Show(100);
    grid.ScrollTo(90);
    game.Run(0.5_s);

    prefix = "found ";
    grid.Show(5);
    game.Run(0.5_s);
    EXPECT_EQ(Seen(), Texts(0, 5)) << "a shorter list begins at its top";

    prefix = "again ";
    grid.Refresh();
    game.Run(0.5_s);
    EXPECT_EQ(Seen(), Texts(0, 5));

    // 210 holds two tiles of 100, so index 2 starts the second row, right below index 0.
    list->SetWidth(210);
    game.Run(0.5_s);
    EXPECT_FLOAT_EQ(grid.PositionOf(2).x, grid.PositionOf(0).x) << "two find room in a row now";

    grid.Show(0);
    EXPECT_TRUE(Seen().empty()) << "immediately";
}
