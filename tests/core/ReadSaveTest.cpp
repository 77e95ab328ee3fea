/*
 * Checks that ReadSave rescues what it can from an old or damaged save, member by member, and
 * throws when the text as a whole is no record. Its result tells whether everything could be
 * understood.
 */
#include "core/records/save/ReadSave.h"

#include <gtest/gtest.h>

#include "core/records/save/UserData.h"

TEST(ReadSave, KeepsAllThatCanBeRead) {
    struct Case {
        const char* what;
        bool isWhole;
        std::string text;
    };
    // Unknown members and nulls still count as whole, values of a wrong type do not. In both cases
    // the member keeps its first value: 99999999999 does not fit the level, which stays 1.
    const Case cases[] = {
        {"members of an older version and null", true,
         R"({"Gone":[{}],"User":null,"Question":{"HelpItems":null},"Player":{"Money":7,"Level":null},)"
         R"("Chapters":[null,{"Id":5,"Score":3},null],"Stories":null,"History":"h"})"},
        {"values of other types", false,
         R"({"User":[],"Question":{"HelpItems":[5]},"Player":{"Energy":{},"Level":99999999999,"Money":7},)"
         R"("Chapters":[17,{"Id":5,"Played":"yes","Score":3},"x",[]],"Stories":{"Id":1},"History":"h"})"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        UserData user;
        EXPECT_EQ(ReadSave(c.text, user), c.isWhole);
        EXPECT_EQ(user.Player.Money, 7);
        EXPECT_EQ(user.Player.Level, 1);
        EXPECT_EQ(user.Player.Energy, 10);
        EXPECT_TRUE(user.User.IsGuestUser);
        EXPECT_TRUE(user.Question.HelpItems.empty());
        EXPECT_TRUE(user.Stories.empty());
        EXPECT_EQ(user.History, "h");
        // Entries that are null or no objects are dropped, so chapter 5 moves to the front.
        ASSERT_EQ(user.Chapters.size(), 1u);
        EXPECT_EQ(user.Chapters[0]->Id, 5);
        EXPECT_EQ(user.Chapters[0]->Score, 3);
        EXPECT_FALSE(user.Chapters[0]->Played);
    }
}

TEST(ReadSave, RefusesWhatIsNoRecord) {
    UserData user;
    // A null is accepted for a member but not for the whole save.
    for (const char* text : {"", "{\"Player\":{\"Money\":7", "PK\x03\x04", "[]", "5", " null"})
        EXPECT_THROW(ReadSave(text, user), JsonError) << text;
}
