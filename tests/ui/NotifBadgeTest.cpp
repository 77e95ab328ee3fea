/*
 * Gives one badge a row of values and checks that 12 and 1 show it, that -2 and Clear hide it, and
 * that hiding does not last.
 */
#include "ui/framework/NotifBadge.h"

#include <gtest/gtest.h>

#include "support/TestGame.h"

TEST(NotifBadge, ShowsOnlyNumbersAboveZero) {
    TestGame game;
    auto& badge =
        *game.Make(R"({"name": "badge", "template": "badge", "NotifBadge": {}})")->GetComponent<NotifBadge>();
    badge.SetValue(12);
    EXPECT_TRUE(game.IsShown("badge"));
    EXPECT_EQ(game.TextOf("badge"), "12");
    badge.SetValue(-2);
    EXPECT_FALSE(game.IsShown("badge"));
    badge.SetValue(1);
    EXPECT_TRUE(game.IsShown("badge"));
    badge.Clear();
    EXPECT_FALSE(game.IsShown("badge"));
}
