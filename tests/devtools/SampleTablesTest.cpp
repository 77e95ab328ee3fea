/*
 * Looks up rows in the sample tables: a key in another case finds nothing, and a row picked at
 * random can be found by its id.
 */
#include "devtools/SampleTables.h"

#include <gtest/gtest.h>

TEST(SampleTables, FindRowsByTheirExactKey) {
    const auto& menu = Data::localizationMainMenu;
    EXPECT_EQ(menu.Find("buttonMainMenu_8")->eng, "CHARACTER GALLERY");
    EXPECT_FALSE(menu.ContainsKey("buttonmainmenu_8"));
    EXPECT_TRUE(menu.ContainsKey(menu.Random().id));
    EXPECT_EQ(std::distance(menu.begin(), menu.end()), 10);
    EXPECT_EQ(Data::chapters[0].unlockTime, 100);
}
