/*
 * Declares one enum with negative, skipped and doubled values and checks how it is listed, named
 * and parsed.
 */
#include <gtest/gtest.h>

#include "platform/reflect/Enum.h"

namespace {

// chest takes the next value after shop, 11, and store shares 10 with shop.
ENUM(Panel, none = -1, main, shop = 10, chest, store = 10, hidden = -5)

TEST(Enum, ListsItsNamesInAscendingOrderOfValue) {
    std::string listed;
    for (auto& entry : EnumOf<Panel>().Entries())
        listed += entry.name + "=" + std::to_string(entry.value) + " ";
    EXPECT_EQ(listed, "hidden=-5 none=-1 main=0 shop=10 store=10 chest=11 ");

    EXPECT_EQ(EnumName(Panel::hidden), "hidden");
    EXPECT_EQ(EnumName(Panel::store), "shop") << "of two names for one value the first";
    EXPECT_EQ(EnumName(Panel(5)), "5");
    EXPECT_EQ(EnumValues<Panel>().size(), 6u);
}

TEST(Enum, ReadsNamesInAnyCaseOrExactly) {
    EXPECT_EQ(ParseEnum<Panel>("CHEST"), Panel::chest);
    // An unknown name gives main, whose value is 0, unless the caller passes another fallback.
    EXPECT_EQ(ParseEnum<Panel>("garden"), Panel::main);
    EXPECT_EQ(ParseEnum<Panel>(""), Panel::main);
    EXPECT_EQ(ParseEnum("garden", Panel::none), Panel::none);
    EXPECT_EQ(ParseEnumExactly<Panel>("chest"), Panel::chest);
    EXPECT_EQ(ParseEnumExactly<Panel>("Chest"), std::nullopt);
}

}  // namespace
