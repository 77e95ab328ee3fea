/*
 * Runs the high score table and the leaderboards behind it against a local database whose answers
 * can be delayed or refused. Tests write entries under a chapter and level, let the table load
 * them and compare its entries, its rows or what the database holds afterwards. Level 0 stands for
 * the board of the whole chapter, which takes the best score of its levels. Answers come some
 * frames after a request, so game time has to pass between asking and checking.
 */
#include "hidden_object/result/HighscoreTable.h"

#include <gtest/gtest.h>

#include "accounts/UserManager.h"
#include "platform/services/LocalDatabase.h"
#include "support/CastGame.h"
#include "support/DeviceBundle.h"

namespace {

// A leaderboard that nobody has an entry on yet, for the player "ann".
struct BoardGame : CastGame {
    static constexpr int ChapterId = ChapterManager::PrologueID;  // readers of the house play all others

    explicit BoardGame(Options options = Options()) : CastGame(std::move(options)) {
        G::User().Save().DisplayName = "Ann";
        table = Load("HighscoreTable")->GetComponent<HighscoreTable>();
    }

    // Takes any text, so a test can also store entries that the table cannot read.
    void Put(int level, const std::string& key, const std::string& json) {
        database.Write(Leaderboards::PathOf(ChapterId, level) + "/" + key, json, {});
    }
    // The key doubles as the UserId, as it does in entries that the game writes itself. The
    // picture stays empty.
    void Put(int level, const std::string& key, int score, const std::string& name) {
        Put(level, key, WriteJson(LevelHighscore{score, name, "", key}));
    }
    std::string At(const std::string& path) {
        std::string found;
        database.Read(path, [&](ServiceResult, DatabaseEntry entry) { found = entry.RawJson(); });
        // The answer comes through the callback, so a few frames have to pass first. If there is
        // none by then, the text returned is empty.
        Frames(2);
        return found;
    }
    std::string Shown() {
        // Lists what the table holds, in its order, and not the rows on the screen, of which there
        // are fewer on a long board.
        std::string all;
        for (const LevelHighscore& entry : table->Entries())
            all += entry.PlayerName + " " + std::to_string(entry.Highscore) + "; ";
        return all;
    }
    void Open(int level) {
        // The half second of waiting is far more than the 0.05 given here, so the answer has
        // normally arrived when this returns.
        table->LoadHighscore(ChapterId, level, 0.05_s);
        Run(0.5_s);
    }

    LocalDatabase& database = FakeService::Of<LocalDatabase>(Leaderboards::Database());
    HighscoreTable* table;
};

}  // namespace

TEST(HighscoreTable, ShowsThePlayerAmongThousands) {
    BoardGame game;
    // Written as one object in a single go instead of 1201 separate entries. The scores run from 0
    // to 11990 in steps of 10.
    std::string board = "{";
    for (int i = 0; i < 1200; ++i) {
        std::string key = "u" + std::to_string(i);
        board +=
            '"' + key + "\":" + WriteJson(LevelHighscore{i * 10, "Player " + key, "wren-calm", key}) + ",";
    }
    board += R"("ann":{"Highscore":7005,"PlayerName":"Ann","PlayerImage":"","UserId":"ann"}})";
    game.database.Write(Leaderboards::PathOf(game.ChapterId, 1), board, {});
    G::Data().UserData->GetLevelMenuChallengeSave(game.ChapterId, 1)->Score = 7005;
    game.Open(1);

    EXPECT_EQ(game.table->Entries().size(), 1000u);
    auto rows = game.table->object->GetComponentsInChildren<PanelPlayerScore>();
    // A thousand entries share a handful of rows, which show only what is in view.
    EXPECT_LT(rows.size(), 15u);
    int marked = 0;
    for (PanelPlayerScore* row : rows) {
        if (!row->playerFrame->IsActiveSelf()) continue;
        ++marked;
        EXPECT_EQ(row->playerName->GetText(), "Ann");
        // 7005 lies between u700 with 7000 and u701 with 7010. The 499 entries from u701 to u1199
        // are above it, which makes rank 500.
        EXPECT_EQ(row->playerRank->GetText(), "500");
        Rect window = game.PlaceOf(*game.table->object), place = game.PlaceOf(*row->object);
        // The player's row must be scrolled to the middle of the window, give or take 2.
        EXPECT_NEAR(place.y + place.height / 2, window.y + window.height / 2, 2);
    }
    EXPECT_EQ(marked, 1);

    // Somebody whose best is far below all of these still sees the neighbours.
    game.Put(1, "ann", 5, "Ann");
    G::Data().UserData->GetLevelMenuChallengeSave(game.ChapterId, 1)->Score = 5;
    game.Open(1);
    // With 5 points Ann has 1199 entries above her and only u0 below, so she falls outside the
    // first thousand. Six entries, Ann among them, are added to it.
    EXPECT_EQ(game.table->Entries().size(), 1006u);
    std::string last;
    for (PanelPlayerScore* row : game.table->object->GetComponentsInChildren<PanelPlayerScore>())
        if (row->playerFrame->IsActiveSelf()) last = row->playerRank->GetText();
    EXPECT_EQ(last, "n/a");
}

// Whose neighbours on the board are all others then.
TEST(HighscoreTable, ShowsThePlayerAmongThousandsWithTheSameScore) {
    BoardGame game;
    for (int i = 0; i < 1200; ++i) {
        // Digits sort before letters, so the keys a0 to a99 come before ann and the u keys after
        // it. With equal scores Ann is thus neither first nor last by key.
        std::string key = (i < 100 ? "a" : "u") + std::to_string(i);
        game.Put(1, key, 700, "Player " + key);
    }
    game.Put(1, "ann", 700, "Ann");
    G::Data().UserData->GetLevelMenuChallengeSave(game.ChapterId, 1)->Score = 700;
    game.Open(1);
    // She could come in twice, once with the best and once with her neighbours, and must be listed
    // only once.
    EXPECT_EQ(std::ranges::count(game.table->Entries(), "ann", &LevelHighscore::UserId), 1);
}

// Else all others look like the player for a while, who has no portrait yet.
TEST(HighscoreTable, KeepsTheFacesOfThoseWhoMoveDown) {
    BoardGame game({.draw = true});  // pictures are drawn before they show
    const std::vector<std::string> faces = {"wren-calm", "iris-calm", "nell-calm"};
    for (size_t i = 0; i < faces.size(); ++i) {
        MakeDeviceBundle(faces[i], {{"pictures/" + faces[i] + ".svg",
                                     R"(<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>)"}});
        // The scores are 300, 299 and 298, which gives the three a fixed order.
        game.Put(1, faces[i], WriteJson(LevelHighscore{int(300 - i), faces[i], faces[i], faces[i]}));
    }
    // Collects the pictures in the rows of everybody but the player. They are sorted, so only the
    // set of faces counts and not which row holds which.
    auto shown = [&] {
        std::vector<std::string> names;
        for (PanelPlayerScore* row : game.table->object->GetComponentsInChildren<PanelPlayerScore>())
            if (!row->playerFrame->IsActiveSelf()) names.push_back(row->playerImage->sprite->name);
        std::ranges::sort(names);
        return names;
    };
    std::vector<std::string> all = faces;
    std::ranges::sort(all);
    game.Open(1);
    ASSERT_TRUE(game.RunUntil([&] { return shown() == all; }));

    // Ann goes to the top, so each of the others moves to a row that showed somebody else before.
    game.Put(1, "ann", 900, "Ann");
    game.table->LoadHighscore(game.ChapterId, 1);
    // Stops at the first frame that shows any of the others. A face that became right only later
    // would fail the check below.
    ASSERT_TRUE(game.RunUntil([&] { return !shown().empty(); }));
    EXPECT_EQ(shown(), all);
}

TEST(HighscoreTable, TakesOnlyWhatCanBeRead) {
    BoardGame game;
    game.Put(2, "bo", 300, "<b>Bo</b>");
    // This entry and the next two have no usable score or are no object at all. They must be left
    // out without harming the rest of the board.
    game.Put(2, "broken", R"({"Highscore":"many","PlayerName":"Nobody"})");
    game.Put(2, "number", "12");
    game.Put(2, "list", R"({"Highscore":[1],"PlayerName":{"a":1}})");
    // Claims Ann's UserId under another key. It is listed, but neither marked as the player nor
    // allowed to push Ann's own entry out.
    game.Put(2, "liar", R"({"Highscore":900,"PlayerName":"Liar","PlayerImage":"../../x","UserId":"ann"})");
    game.Put(2, "ann", 500, "Ann's old name");
    game.Put(2, "namesake", 400, "Ann");
    game.Put(2, "twin", 350, "<b>Bo</b>");
    game.Open(2);
    // Ann's entry appears under her present name, and the namesake stays as well. Of the two
    // entries that share Bo's name only the one under bo is listed.
    EXPECT_EQ(game.Shown(), "Liar 900; Ann 500; Ann 400; <b>Bo</b> 300; ");
    // Only the row with 500 is marked. What makes it the player's is the key it is stored under,
    // not the name or the UserId inside.
    for (PanelPlayerScore* row : game.table->object->GetComponentsInChildren<PanelPlayerScore>())
        EXPECT_EQ(row->playerFrame->IsActiveSelf(), row->scoreText->GetText() == "500");
    EXPECT_EQ(game.At(Leaderboards::PathOf(game.ChapterId, 2) + "/ann/PlayerName"), "\"Ann\"") << "repaired";
}

TEST(HighscoreTable, DropsStaleResponses) {
    BoardGame game;
    game.Put(1, "bo", 100, "First");
    game.Put(2, "bo", 200, "Second");
    game.Frames(2);
    // Holds back only the next answer for 0.3 seconds. By the end of Open(2), 0.6 seconds after
    // the first request, it has come and must not replace the rows of level 2.
    game.database.Next("Listen", {}, 0.3_s);
    game.table->LoadHighscore(game.ChapterId, 1);
    game.Run(0.1_s);
    game.Open(2);
    EXPECT_EQ(game.Shown(), "Second 200; ");

    game.database.Next("Listen", {}, 0.3_s);
    game.table->LoadHighscore(game.ChapterId, 1);
    game.Run(0.1_s);
    // The table is hidden while its answer is still on the way, and the late answer may not fill
    // it.
    game.table->object->SetActive(false);
    game.Run(1_s);
    EXPECT_EQ(game.Shown(), "");
    // Showing it again is enough: it loads the board it was last asked for without another call.
    game.table->object->SetActive(true);
    game.Run(0.5_s);
    EXPECT_EQ(game.Shown(), "First 100; ") << "open again";
}

TEST(HighscoreTable, KeepsOnlyAChaptersRowsUntilNewerOnesAreThere) {
    BoardGame game;
    for (int level : {0, 1}) {
        game.Put(level, "bob", 50, "Bob");
        game.Open(level);
        EXPECT_EQ(game.Shown(), "Bob 50; ");
        game.table->LoadHighscore(game.ChapterId, level, 0.1_s);
        game.Frame();
        // Looks one frame into a second load. The chapter's rows, level 0, stay until newer ones
        // arrive, while those of a single level vanish at once.
        EXPECT_EQ(game.Shown(), level ? "" : "Bob 50; ");
    }
    game.Run(0.5_s);
    // Bob's 50 is still stored, so it is the false at the end that keeps the table empty here,
    // even after half a second.
    game.table->Init(game.ChapterId, 1, {}, false);
    game.Run(0.5_s);
    EXPECT_EQ(game.Shown(), "") << "a new best is on its way there";
}

TEST(HighscoreTable, SaysWhyItIsEmpty) {
    BoardGame game;
    game.Open(3);
    EXPECT_EQ(game.TextOf("messageText"), "Nobody yet. Be the first!");

    game.database.Always("Listen", ServiceResult::Failed("no network"));
    game.Open(3);
    EXPECT_EQ(game.TextOf("messageText"), "The board is out of reach just now.");

    // Longer than the test runs, so no answer ever comes. The table must give up by itself, after
    // 4.5 and before 5.5 seconds, and change the spinner for a message.
    game.database.Always("Listen", {}, 1000_s);
    game.table->LoadHighscore(game.ChapterId, 3);
    game.Run(4.5_s);
    EXPECT_FALSE(game.IsShown("messageText"));
    EXPECT_TRUE(game.IsShown("spinner"));
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("messageText"));
    EXPECT_FALSE(game.IsShown("spinner"));
}

TEST(HighscoreTable, KeepsTheRankInTheChapterThatWasAskedFor) {
    BoardGame game;
    game.Put(0, "bo", 900, "Bo");
    game.Put(0, "ann", 800, "Ann");
    Chapter* other = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
    // Another chapter is the current one while the board of the prologue loads, so a rank that
    // went to the current chapter would show up below.
    G::Chapter().SetCurrentChapter(other);
    game.Open(0);
    // Ranks count from 0 here: Bo with 900 is first, so Ann gets 1. A chapter without a rank has
    // -1, as the other one still does.
    EXPECT_EQ(G::Chapter().GetChapter(game.ChapterId)->Rank(), 1);
    EXPECT_EQ(G::Chapter().GetChapter(game.ChapterId)->Score(), 800);
    EXPECT_EQ(other->Rank(), -1);

    game.Put(0, "cleo", 850, "Cleo");
    // Nothing is loaded again. The new entry reaches the table by itself and moves Ann from 1 to
    // 2.
    game.Run(0.2_s);
    EXPECT_EQ(G::Chapter().GetChapter(game.ChapterId)->Rank(), 2) << "it goes on listening";
}

// The server was out of reach when it was reached, or the game was closed.
TEST(HighscoreTable, BringsABestThatTheBoardDoesNotKnow) {
    BoardGame game;
    std::string board = Leaderboards::PathOf(game.ChapterId, 1);
    G::Data().UserData->GetLevelMenuChallengeSave(game.ChapterId, 1)->Score = 700;
    // 0 stands for no entry at all and 300 for one lower than the 700 in the save. Opening the
    // table must bring the board up to 700 in both cases.
    for (int known : {0, 300}) {
        if (known) game.Put(1, "ann", known, "Ann");
        game.Open(1);
        EXPECT_EQ(game.At(board + "/ann/Highscore"), "700") << known;
    }
    EXPECT_EQ(game.At(Leaderboards::PathOf(game.ChapterId, 0) + "/ann/Highscore"), "700");

    // A stale response, whose name is to be repaired, comes while a new best is on its way.
    DatabaseEntry old{"ann", Json::Parse(WriteJson(LevelHighscore{700, "Anna", "", "ann"}))};
    Leaderboards::Save(game.ChapterId, 1, 900);
    // Comes before the 900 has been written. Repairing the name Anna must not put the old 700 back
    // along with it.
    Leaderboards::Read(board, old);
    EXPECT_EQ(game.At(board + "/ann/Highscore"), "900");
}

TEST(Leaderboards, TakeTheBestOfEachChapter) {
    BoardGame game;
    std::string level = Leaderboards::PathOf(game.ChapterId, 4),
                chapter = Leaderboards::PathOf(game.ChapterId, 0);
    int done = 0;
    Leaderboards::Save(game.ChapterId, 4, 700, [&] { ++done; });
    game.Frames(3);
    EXPECT_EQ(done, 1);
    // The keys of the entry come out in alphabetical order, so the whole text can be compared.
    EXPECT_EQ(game.At(level),
              R"({"ann":{"Highscore":700,"PlayerImage":"","PlayerName":"Ann","UserId":"ann"}})");
    EXPECT_EQ(game.At(chapter + "/ann/Highscore"), "700");

    Leaderboards::Save(game.ChapterId, 5, 600);
    game.Frames(3);
    EXPECT_EQ(game.At(Leaderboards::PathOf(game.ChapterId, 5) + "/ann/Highscore"), "600");
    // The chapter keeps the better of 700 and 600. It is the best single level, not a sum of 1300.
    EXPECT_EQ(game.At(chapter + "/ann/Highscore"), "700");

    // What the server refuses counts as not written.
    game.database.Always("Write", ServiceResult::Failed("no room"));
    Leaderboards::Save(game.ChapterId, 4, 900, [&] { ++done; });
    game.Frames(3);
    // The callback runs after a refusal too, so whoever waits for it is not left hanging, but the
    // chapter's score stays at 700.
    EXPECT_EQ(done, 2);
    EXPECT_EQ(G::Chapter().GetChapter(game.ChapterId)->Score(), 700);

    // An empty id names no entry, and one with a slash would name a place deeper in the board.
    // Neither may lead to a write.
    for (const char* id : {"", "a/b"}) {
        G::User().SetUserID(id);
        int writes = game.database.Count("Write");
        Leaderboards::Save(game.ChapterId, 4, 5000, [&] { ++done; });
        EXPECT_EQ(game.database.Count("Write"), writes) << id;
    }
    // Two more calls, one for each id. No frame has passed since, so the callback runs at once
    // when there is nothing to write.
    EXPECT_EQ(done, 4);
}
