#include "ui/widgets/VirtualizedGrid.h"

#include <gtest/gtest.h>

#include "platform/ui/Text.h"
#include "support/TestGame.h"

// A window of 400 x 300 onto tiles of 100 x 100 that say their place.
class TileGridTest : public testing::Test {
protected:
    TestGame game;
    SceneObject* list = game.Make(R"({ "name": "list", "template": "tiles", "size": [400, 300],
        "content/VirtualizedGrid": { "cellSize": [100, 100] } })");
    SceneObject* source = game.Make(R"({ "name": "tile", "active": false, "Text": "" })");
    VirtualizedGrid& grid = game.Get<VirtualizedGrid>("list/content");
    std::string prefix = "at ";

    void SetUp() override {
        grid.SetUp<Text>(source->GetComponent<Text>(),
                         [this](Text& tile, int place) { tile.SetText(prefix + std::to_string(place)); });
    }

    // From the upper left, as a player reads them.
    std::vector<std::string> Seen() {
        std::map<std::pair<int, int>, std::string> seen;
        Rect window = TestGame::PlaceOf(*list);
        for (SceneObject* tile : grid.object->Children()) {
            Vector2 at = TestGame::MiddleOf(*tile);
            if (tile->IsActive() && at.y > window.y && at.y < window.y + window.height)
                seen[{-int(at.y), int(at.x)}] = tile->GetComponent<Text>()->GetText();
        }
        std::vector<std::string> texts;
        for (auto& [at, text] : seen) texts.push_back(text);
        return texts;
    }
    std::vector<std::string> Places(int first, int end) {
        std::vector<std::string> texts;
        for (int place = first; place < end; ++place) texts.push_back(prefix + std::to_string(place));
        return texts;
    }
};

TEST_F(TileGridTest, ShowsWhatIsInViewAndMakesLittleMore) {
    grid.Show(1000);
    game.Run(1_s);
    EXPECT_EQ(Seen(), Places(0, 12));

    for (int place : {500, 999, 40, 0}) {
        grid.ScrollTo(place);
        game.Run(0.5_s);
        int firstRow = std::clamp(place / 4 - 1, 0, 247);
        EXPECT_EQ(Seen(), Places(firstRow * 4, firstRow * 4 + 12)) << "around " << place;
    }
    EXPECT_LE(grid.object->ChildCount(), 20) << "a row above and one below the window wait";
}

TEST_F(TileGridTest, FollowsWhatItIsToShow) {
    grid.Show(100);
    grid.ScrollTo(90);
    game.Run(0.5_s);

    prefix = "found ";
    grid.Show(5);
    game.Run(0.5_s);
    EXPECT_EQ(Seen(), Places(0, 5)) << "a shorter list begins at its top";

    prefix = "again ";
    grid.Refresh();
    game.Run(0.5_s);
    EXPECT_EQ(Seen(), Places(0, 5));

    list->SetWidth(210);
    game.Run(0.5_s);
    EXPECT_FLOAT_EQ(grid.PlaceOf(2).x, grid.PlaceOf(0).x) << "two find room in a row now";

    grid.Show(0);
    EXPECT_TRUE(Seen().empty()) << "at once";
}
