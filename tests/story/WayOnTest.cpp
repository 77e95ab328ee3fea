/*
 * Checks that the large button of the home page leads a player through the whole story, whatever
 * is in the purse and wherever reading stopped. Follower starts a game at home, presses the button
 * and turns what happened into one string, the label before the press and the place after it. Its
 * helpers complete chapters and levels by writing to the saves, which puts a test at the wanted
 * point of the story without playing up to it. Where the page has to catch up with such writes,
 * Show, UpdatingUI or GoHome is called before the next look.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "core/records/db/GameDB.h"
#include "core/records/db/LadderRows.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "menus/Doors.h"
#include "menus/UIManager.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/WayOn.h"
#include "support/PlayerGame.h"

namespace {

// Somebody who only ever presses the large button of the home page.
struct Follower : PlayerGame {
    Follower() { StartAtHome(); }

    static Chapter& Current() { return *G::Chapter().CurrentChapter(); }
    // Changes state unless home is both the current and the target state, so a change away from
    // home is turned back as well. The wait follows in either case.
    void GoHome() {
        if (G::UI()->currentStateMenu != StateMenu::home || G::UI()->targetStateMenu != StateMenu::home)
            G::UI()->ChangeState(StateMenu::home);
        Run(4_s);
    }
    // "what the button says: what is open after it was pressed"
    std::string Press() {
        if (IsShown("panelGlobalReward/buttonClaim")) {  // for progress
            Tap("panelGlobalReward/buttonClaim");
            Run(2_s);
        }
        std::string name = TextOf("pageMain/playButton") + ": ";
        Tap("pageMain/playButton");
        Run(1.5_s);
        // Counts chapters through both episodes: 1010103 gives 3, and in episode 10102 four are
        // added, so 1010201 gives 5 and 1010202 gives 6. It is taken after the press, which may
        // itself have changed the current chapter.
        std::string chapter = ToText(Current().ID() % 100 + (Current().EpisodeID() == 10102 ? 4 : 0));
        if (G::UI()->targetStateMenu != StateMenu::home) return name + "reading " + chapter;
        if (IsShown("_UIPopupStory")) return name + "story " + chapter;
        if (IsShown("pagePlatinumKeys/platinumKeys")) return name + "keymaker";
        return name + (IsShown("_UIPopupMiniGame") ? "levels " + chapter : "nothing");
    }
    std::string Way() { return IsShown("wayText") ? TextOf("wayText") : ""; }  // below the button
    void Close() {
        Key("Escape");
        Run(1_s);
    }
    // Opens the chapter that is shown, when it has to be opened, and reads some of it.
    void Begin() {
        Tap(IsShown("_UIPopupStory/unlockButton") ? "_UIPopupStory/unlockButton"
                                                  : "_UIPopupStory/playButton");
        Run(0.5_s);
        EXPECT_NE(G::UI()->targetStateMenu, StateMenu::home) << Current().Name();
        Run(2_s);
    }
    void End() {
        Complete(Current());
        GoHome();
    }
    // Puts the chapter in the state of one that was read to its end, without payment.
    // ChapterRewardGiven only marks the reward as taken, so a test that needs it has to fetch it
    // itself. Reset comes last, after the completion is recorded.
    static void Complete(Chapter& chapter) {
        chapter.Save().Unlocked = true;
        chapter.Complete();
        chapter.Save().ChapterRewardGiven = true;
        chapter.Reset();
    }
    // As far as the next chest, which is opened.
    static void PlayForChest(Chapter& chapter) {
        // Plays level after level until a row names a chest, then fetches its reward. The first
        // level in a closed ladder costs a platinum key, and looping levels have a flag and a
        // price of their own. Asking for the save of the following level makes that one the
        // latest; without it the next pass would meet the level just completed and stop at the
        // assertion. That assertion leaves only this helper, not the test.
        for (std::string chest; chest.empty();) {
            auto level = G::Data().UserData->GetLatestLevel(chapter.ID());
            auto row = level->GetChallengeDB();
            ASSERT_TRUE(row && !level->ChallengeCompleted) << "no level is left in " << chapter.Name();
            PayOnce(row->IsLooping ? chapter.Save().HOLoopsUnlocked : chapter.Save().HOUnlocked);
            level->ChallengeCompleted = true;
            G::Data().UserData->GetLevelMenuChallengeSave(chapter.ID(), level->Level + 1);
            chest = row->ChallengeChestRewardTemplateId;
            if (!chest.empty()) RewardFactory::FetchRewardFromTemplate(chest);
        }
    }
    // The flag is passed by reference, so the save itself is changed. An open flag costs nothing;
    // otherwise at least one platinum key must be there.
    static void PayOnce(bool& isOpen) {
        if (isOpen) return;
        EXPECT_GE(G::Player().PlatinumKey(), 1);
        --G::Player().Save().PlatinumKey;
        isOpen = true;
    }
    // Spends platinum keys in the order of the chapters, on the levels of a completed chapter
    // first and then on its loops: with two keys, the first chapter that has both closed takes
    // them. The balance is looked at before both payments because PayOnce expects a key.
    static void OpenAllLevels() {
        for (const auto& chapter : G::Chapter().Chapters) {
            if (!chapter->IsHOAvailable() || !chapter->Completed()) continue;
            if (G::Player().PlatinumKey() >= 1) PayOnce(chapter->Save().HOUnlocked);
            if (G::Player().PlatinumKey() >= 1) PayOnce(chapter->Save().HOLoopsUnlocked);
        }
    }
    // Completes the ladder up to its last level that does not loop, paying and fetching nothing.
    // The next save is made before the check, so the latest level is left uncompleted when the
    // ladder ends in loops; a latest level that is already completed ends the loop at once.
    static void FinishLadder(int chapterID) {
        for (auto save = G::Data().UserData->GetLatestLevel(chapterID); !save->ChallengeCompleted;
             save = G::Data().UserData->GetLatestLevel(chapterID)) {
            save->ChallengeCompleted = true;
            auto next = G::Data().UserData->GetLevelMenuChallengeSave(chapterID, save->Level + 1);
            if (!next->GetChallengeDB() || next->GetChallengeDB()->IsLooping) break;
        }
    }
};

}  // namespace

TEST(WayOn, LeadsFromTheProloguesBookmarkToTheLastPage) {
    Follower player;
    PlayerSave& purse = G::Player().Save();
    ChapterSave& prologue = G::Chapter().GetChapter(ChapterManager::PrologueID)->Save();

    prologue.Started = true;
    prologue.Completed = false;
    UIPanelMainMenuNew::myInstance()->Show();
    EXPECT_EQ(player.Press(), "Read on: reading 0");
    prologue.Started = false;
    prologue.Completed = true;
    player.GoHome();

    EXPECT_EQ(player.Press(), "Open: story 1");
    player.Begin();
    Follower::Current().MoveNext();
    player.GoHome();
    EXPECT_EQ(player.Press(), "Read on: story 1");
    EXPECT_EQ(player.TextOf("_UIPopupStory/playButton"), "To your bookmark");
    player.Begin();
    player.End();

    EXPECT_EQ(player.Press(), "Next chapter: story 2") << "with the second key";
    player.Close();
    EXPECT_EQ(player.Press(), "Open: story 2") << "the page was turned";
    player.Begin();
    player.End();
    EXPECT_EQ(purse.Key, 0);
    EXPECT_EQ(player.Way(), "Levels of chapter 1: a gold key waits in level 3");
    EXPECT_EQ(player.Press(), "Play levels: levels 1") << "the easier ones first";
    player.Close();
    G::Player().AddCurrencyValue(CurrencyType::Key, 1);
    player.Run(3_s);
    EXPECT_EQ(player.Press(), "Next chapter: story 3");
    player.Begin();
    player.End();

    G::Player().AddCurrencyValue(CurrencyType::Key, 1);
    player.Run(3_s);
    EXPECT_EQ(player.Press(), "Next chapter: story 4");
    player.Begin();
    player.End();
    purse.PlatinumKey = 0;  // the cat's trophy has brought one, and it is spent
    G::Chapter().GetChapter(1010103)->Save().HOUnlocked = true;
    EXPECT_EQ(player.Press(), "Play levels: levels 3") << "chapter 4 has none";
    player.Close();
    G::Player().AddCurrencyValue(CurrencyType::Key, 1);
    player.Run(5_s);
    EXPECT_EQ(player.Press(), "Next chapter: story 5");
    player.Begin();
    player.End();

    purse.PlatinumKey = 0;
    // The first inventory entry holds the signs from which platinum keys are made: at 0 the way
    // leads to a level, at 5 to the keymaker, and with a finished key straight to the bonus
    // chapter.
    G::Inventory().Inventories.front()->SetValue(0);
    UIPanelMainMenuNew::myInstance()->UpdatingUI();
    EXPECT_EQ(player.Way(), "Bonus chapter: its key is in chapter 3, level 30");
    EXPECT_EQ(player.Press(), "Play levels: levels 3");
    player.Close();
    G::Inventory().Inventories.front()->SetValue(5);
    UIPanelMainMenuNew::myInstance()->UpdatingUI();
    EXPECT_EQ(player.Press(), "To the key: keymaker");
    player.Close();
    purse.PlatinumKey = 1;
    UIPanelMainMenuNew::myInstance()->UpdatingUI();
    EXPECT_EQ(player.Press(), "Bonus chapter: story 6");
    player.Begin();
    player.End();

    EXPECT_EQ(player.Way(), "The next pages are being written");
    EXPECT_EQ(player.Press(), "Play levels: levels 3");
    Follower::FinishLadder(1010103);
    player.Close();
    EXPECT_EQ(player.Press(), "Read again: story 3");
}

TEST(WayOn, LeadsBackToWhereThePlayerStoppedReading) {
    Follower player;
    Chapter& prologue = *G::Chapter().GetChapter(ChapterManager::PrologueID);
    // Reset goes first, since the bookmark is made by the flags and the single MoveNext after it.
    prologue.Reset();
    prologue.Save().Completed = false;
    prologue.Save().Unlocked = prologue.Save().Started = true;
    prologue.MoveNext();
    player.GoHome();
    UIPanelMainMenuNew::myInstance()->Show();
    EXPECT_EQ(player.Way(), prologue.Name());
    EXPECT_EQ(player.Press(), "Read on: reading 0");
    EXPECT_EQ(prologue.CurrentSubChapter()->Name(), "You Are Late");
    Follower::Complete(prologue);
    G::Chapter().GoToChapter(ChapterManager::ChapterOneID);
    player.GoHome();

    player.Press();
    player.Begin();
    player.GoHome();
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    player.Run(1_s);
    player.Tap("GamesButton");
    // Open levels could now draw the button to them, but a chapter that was begun comes first.
    Follower::Current().Save().HOUnlocked = true;
    player.Close();
    EXPECT_EQ(player.Press(), "Read on: story 1") << "after a look at the levels";
    EXPECT_EQ(player.Way(), "");
    player.Close();

    Follower::Complete(Follower::Current());
    Follower::Complete(*G::Chapter().GetChapter(1010102));
    ChapterSave& third = G::Chapter().GetChapter(1010103)->Save();
    third.Unlocked = third.Started = true;
    // Chapter 1 is completed and begun again, chapter 3 was begun and not finished. The unfinished
    // one wins, and because another chapter is on the page its name appears below the button.
    Follower::Current().Save().Started = true;  // to read it again
    UIPanelMainMenuNew::myInstance()->Show();
    EXPECT_EQ(player.Way(), "Oil for One More Night");
    EXPECT_EQ(player.Press(), "Read on: story 3") << "while chapter 1 is shown";
    player.Close();

    Follower::Complete(*G::Chapter().GetChapter(1010201));
    G::Chapter().GoToChapter(1010201);
    UIPanelMainMenuNew::myInstance()->Show();
    EXPECT_EQ(player.Press(), "Read on: story 3") << "which a later one has overtaken";
}

TEST(WayOn, LeadsToTheNextChapterWhenNoLevelHasItsKey) {
    Follower player;
    for (int id : {1010101, 1010102}) Follower::Complete(*G::Chapter().GetChapter(id));
    G::Chapter().GetChapter(1010101)->Save().HOUnlocked = true;
    Follower::FinishLadder(1010101);
    // Chests still waiting to be opened would send the player back to the levels of chapter 1.
    // Chapter 2 has closed levels and the purse no platinum key to open them, so no key can be
    // earned.
    for (const auto& level : G::Data().UserData->LevelMenuChallengeSaves)
        level->IsChallengeChestRewardGiven = true;
    PlayerSave& purse = G::Player().Save();
    purse.Key = purse.FreeKey = purse.PlatinumKey = 0;
    UIPanelMainMenuNew::myInstance()->Show();
    EXPECT_EQ(player.Way(), "Opens with a gold key");
    EXPECT_EQ(player.Press(), "Next chapter: story 3") << "where its price stands";
}

TEST(WayOn, SaysOnTheirPagesWhatOpensClosedChapters) {
    struct Case {
        int chapter;
        double keys, platinumKeys, signs;
        const char* way;
        const char* pressed;
    };
    // The columns are the chapter looked at, gold keys, platinum keys, signs, the line below the
    // button and the result of the press. Nine signs do not help where a gold key is needed, while
    // for the bonus chapter 1010202 four are too few and five are enough.
    const Case cases[] = {
        {1010103, 0, 0, 9, "Levels of chapter 1: a gold key waits in level 3", "To the key: levels 1"},
        {1010103, 1, 0, 0, "Opens with a gold key", "Open: story 3"},
        {1010201, 0, 0, 0, "Levels of chapter 1: a gold key waits in level 3", "To the key: levels 1"},
        {1010201, 1, 0, 0, "Opens with a gold key", "Open: story 5"},
        {1010202, 1, 0, 4, "Bonus chapter: its key is in chapter 1, level 15", "To the key: levels 1"},
        {1010202, 1, 0, 5, "Your signs make a platinum key", "To the key: keymaker"},
        {1010202, 1, 1, 0, "This one takes a platinum key", "Open: story 6"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.way);
        Follower player;
        for (int id : {1010101, 1010102}) Follower::Complete(*G::Chapter().GetChapter(id));
        // Only the levels of chapter 1 are open, which is why the ways lead there.
        G::Chapter().GetChapter(1010101)->Save().HOUnlocked = true;
        PlayerSave& purse = G::Player().Save();
        purse.FreeKey = 0;
        purse.Key = c.keys;
        purse.PlatinumKey = c.platinumKeys;
        G::Inventory().Inventories.front()->SetValue(c.signs);
        G::Chapter().GoToChapter(c.chapter);
        UIPanelMainMenuNew::myInstance()->Show();
        EXPECT_EQ(player.Way(), c.way);
        EXPECT_EQ(player.Press(), c.pressed);
    }
}

TEST(WayOn, RemembersAChestThatWasNotOpened) {
    Follower player;
    for (int id : {1010101, 1010102}) Follower::Complete(*G::Chapter().GetChapter(id));
    for (int id : {1010101, 1010102}) G::Chapter().GetChapter(id)->Save().HOUnlocked = true;
    G::Player().Save().Key = G::Player().Save().FreeKey = 0;
    auto save = [](int level) { return G::Data().UserData->GetLevelMenuChallengeSave(1010101, level); };
    for (int level : {1, 2, 3}) save(level)->ChallengeCompleted = true;  // and then the phone ended the game
    // Makes level 4 the latest. The way has to look behind it, at level 3, which is completed but
    // whose chest is not marked as given; once it is marked, the way leads to chapter 2.
    save(4);
    UIPanelMainMenuNew::myInstance()->Show();
    EXPECT_EQ(player.Way(), "Levels of chapter 1: a gold key waits in level 3");
    save(3)->IsChallengeChestRewardGiven = true;
    UIPanelMainMenuNew::myInstance()->Show();
    EXPECT_EQ(player.Way(), "Levels of chapter 2: a gold key waits in level 3");
}

TEST(WayOn, ComesBackFromALookAtAClosedChapter) {
    Follower player;
    Follower::Complete(Follower::Current());
    // Chapter 2 is open but unread, and chapter 3, which is closed, is only looked at. Leaving
    // home and returning has to drop that look.
    G::Chapter().GetChapter(1010102)->Save().Unlocked = true;
    G::Player().Save().Key = 0;
    G::Chapter().GoToChapter(1010103);
    UIPanelMainMenuNew::myInstance()->Show();
    EXPECT_EQ(player.TextOf("pageMain/playButton"), "To the key");
    G::UI()->ChangeState(StateMenu::characterGallery);
    player.Run(4_s);
    player.GoHome();
    EXPECT_EQ(player.Press(), "Read on: story 2");
}

TEST(WayOn, ShowsHomeAtTheChapterThatWasReadLastAlsoAfterLevels) {
    Follower player;
    Chapter& first = Follower::Current();
    for (Chapter* chapter : {&first, G::Chapter().GetChapter(1010102)}) Follower::Complete(*chapter);
    first.Save().HOUnlocked = true;
    G::Player().Save().Key = 1;
    auto shown = [&] { return player.TextOf("chapterNumberText"); };

    OpenLadder();  // of chapter 1
    player.Run(2_s);
    player.Close();
    EXPECT_EQ(shown(), "CHAPTER 2");
    player.Tap("pageMain/prevChapterButton");
    player.Run(1_s);
    EXPECT_EQ(shown(), "CHAPTER 1") << "the player has turned back";
    G::UI()->ChangeState(StateMenu::characterGallery);
    player.Run(4_s);
    player.GoHome();
    EXPECT_EQ(shown(), "CHAPTER 2") << "as after a new start";

    for (const auto& chapter : G::Chapter().Chapters)
        if (chapter->Type() != ChapterType::Bonus) Follower::Complete(*chapter);
    // No platinum key but five signs, enough to make one: the page stays at 1010201, the last
    // regular chapter, and does not turn back to the first.
    G::Player().Save().PlatinumKey = 0;
    G::Inventory().Inventories.front()->SetValue(5);
    G::Chapter().GoToChapter(first.ID());
    WayOn::TurnBack();
    EXPECT_EQ(Follower::Current().ID(), 1010201) << "while signs wait to become the bonus chapter's key";
}

TEST(WayOn, RemembersTheLevelsThatTheStoryHasPassed) {
    Follower player;
    // The first chest is in level 3, so the latest level is now 4, the number on the ladder button
    // below.
    Follower::PlayForChest(Follower::Current());
    for (const auto& level : G::Data().UserData->LevelMenuChallengeSaves)
        level->IsChallengeChestRewardGiven = true;
    player.End();
    EXPECT_EQ(player.Press(), "Next chapter: story 2");
    player.Begin();
    player.GoHome();
    EXPECT_EQ(player.TextOf("pageMain/ladderButton/label"), "Lv. 4");
    EXPECT_GT(player.Get<Image>("panelStatus/imageChestBar").fillAmount, 0)
        << "the chests are those of chapter 1";
    player.Tap("pageMain/ladderButton");
    player.Run(2_s);
    EXPECT_EQ(player.TextOf("pageMiniGame/chapterText"), "Chapter 1");
    player.Close();

    G::Chapter().GoToChapter(1010102);
    Follower::FinishLadder(1010101);
    G::Player().Save().PlatinumKey = 0;
    UIPanelMainMenuNew::myInstance()->UpdatingUI();
    EXPECT_EQ(player.Way(), "");
}

TEST(WayOn, StaysWithTheLevelsThatArePlayedUntilOthersAreOpen) {
    Follower player;
    Follower::PlayForChest(Follower::Current());
    Chapter& second = *G::Chapter().GetChapter(1010102);
    for (Chapter* chapter : {&Follower::Current(), &second}) Follower::Complete(*chapter);
    // Three platinum keys could open the levels of chapter 2, but having them must not move the
    // door before they are spent.
    G::Player().Save().PlatinumKey = 3;
    G::Chapter().GoToChapter(second.ID());
    auto door = [&] {
        UIPanelMainMenuNew::myInstance()->Show();
        // The chapter is named while the levels belong to another than the one shown. An absent
        // name leaves a leading space, as in " Lv. 1".
        std::string chapter = player.IsShown("levelsChapterText") ? player.TextOf("levelsChapterText") : "";
        return chapter + " " + player.TextOf("pageMain/ladderButton/label");
    };
    EXPECT_EQ(door(), "CHAPTER 1 Lv. 4");
    second.Save().HOUnlocked = true;
    EXPECT_EQ(door(), " Lv. 1");
}

TEST(WayOn, IsNotBarredByABonusChapter) {
    Follower player;
    const GameDB& db = *G::GameDB().DB;
    // The rows of the running game are changed in place: chapter 4 becomes a bonus chapter with a
    // price in platinum keys. Without such a key the button must pass over it to chapter 5.
    FindRow(db.Chapters, &ChapterDB::Id, 1010104)->Type = ChapterType::Bonus;
    FindRow(db.ChapterUnlockPrices, &ChapterUnlockPriceDB::ChapterId, 1010104)->CurrencyType =
        CurrencyType::PlatinumKey;
    for (int id : {1010101, 1010102, 1010103}) Follower::Complete(*G::Chapter().GetChapter(id));
    G::Player().Save().PlatinumKey = 0;
    G::Player().AddCurrencyValue(CurrencyType::Key, 3);
    player.Run(3_s);
    EXPECT_EQ(player.Press(), "Next chapter: story 5");
    player.Begin();
    player.GoHome();
    EXPECT_EQ(player.Press(), "Read on: story 5");
}

// What levels and chapters give opens all chapters, also for somebody who spends it on levels first.
TEST(WayOn, EarnsAllItsKeys) {
    for (bool isSpendthrift : {false, true}) {
        SCOPED_TRACE(isSpendthrift);
        Follower player;
        std::string way;
        auto isRead = [](const auto& chapter) { return chapter->Completed(); };
        const auto& chapters = G::Chapter().Chapters;
        // The limit of 60 ends the walk if the button leads in circles; the check after the loop
        // then fails and prints the presses so far.
        for (int step = 0; step < 60 && !std::ranges::all_of(chapters, isRead); ++step) {
            if (isSpendthrift) Follower::OpenAllLevels();
            player.GoHome();
            player.ClosePopups();
            UIPanelMainMenuNew::myInstance()->UpdatingUI();
            std::string pressed = player.Press();
            way += pressed + "\n";
            if (pressed.starts_with("Play levels: levels")) {
                Follower::PlayForChest(Follower::Current());
                player.Close();
                continue;
            }
            // Noted before reading, as End returns home and the current chapter may be another by
            // then. End only marks the reward as given, so it is fetched by hand below; otherwise
            // the keys in it would be missing from the count.
            std::string gift = Follower::Current().ChapterCompleteRewardTemplateId();
            player.Begin();
            ASSERT_TRUE(Follower::Current().Started()) << way;
            player.End();
            if (!gift.empty()) RewardFactory::FetchRewardFromTemplate(gift);
        }
        EXPECT_TRUE(std::ranges::all_of(chapters, isRead)) << way;
    }
}

TEST(WayOn, SpeaksOfLevelsOnlyWhereThereAreSome) {
    Follower player;
    for (const auto& chapter : G::Chapter().Chapters) chapter->Save().Unlocked = true;
    G::Data().UserData->GetLevelMenuChallengeSave(1010103, 1)->ChallengeCompleted = true;
    // All chapters are unlocked, so the difference lies in the levels alone: chapter 3 has some,
    // chapters 4 and 5 have none, and both the home page and the popup must hide the buttons for
    // them.
    for (int id : {1010103, 1010104, 1010201}) {
        SCOPED_TRACE(id);
        bool hasLevels = id == 1010103;
        G::Chapter().GoToChapter(id);
        UIPanelMainMenuNew::myInstance()->Show();
        EXPECT_EQ(player.IsShown("pageMain/ladderButton"), hasLevels);
        EXPECT_EQ(player.IsShown("panelStatus/imageChestBar"), hasLevels);
        G::Popup()->ShowPopupChapterMenuSwitch(false, nullptr);
        ASSERT_TRUE(player.Opens("UIPopupChapterMenuSwitch"));
        EXPECT_EQ(player.IsShown("GamesButton"), hasLevels);
        EXPECT_EQ(player.IsShown("_UIPopupMiniGame"), hasLevels);
        player.Close();
    }
}
