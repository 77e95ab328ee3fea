/*
 * Reading with true as third argument stores the default where the key holds an empty text; an
 * absent key returns the default too but stays absent, and a filled one is kept.
 */
#include "saves/SaveDataManager.h"

#include <gtest/gtest.h>

#include "support/TestGame.h"

TEST(SaveDataManager, FillsOnlyAnEmptyText) {
    struct Case {
        const char* present;
        const char *given, *kept;
    };
    for (const Case& c : {Case{nullptr, "EN", nullptr}, {"", "EN", "EN"}, {"DE", "DE", "DE"}}) {
        SCOPED_TRACE(c.present ? c.present : "absent");
        TestGame game;
        if (c.present) G::Save().SetString("key", c.present);
        EXPECT_EQ(G::Save().GetString("key", "EN", true), c.given);
        EXPECT_EQ(G::Save().HasKey("key"), c.kept != nullptr);
        EXPECT_EQ(G::Save().GetString("key"), c.kept ? c.kept : "");
    }
}
