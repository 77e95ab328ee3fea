/*
 * Plays levels in the real game and checks what they leave behind: scenes, lives, boosters, saved
 * values and scores. WholeLevel is a started game at home without tutorials, and its methods lead
 * into a level, begin it and search it. Loading and beginning are two steps, divided by the
 * StartButton, and several tests rest on this, since a level left before that button costs
 * nothing. To lose quickly, tests cut timeRemaining down to 1 instead of waiting.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"
#include "platform/object/Scenes.h"
#include "platform/text/DeviceClock.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

// The real game with its real levels, for those who need no tutorials.
struct WholeLevel : PlayerGame {
    WholeLevel() {
        AcceptAgreement();
        StartAll();
        // Switched off before home appears, so that none can begin there and take the taps.
        G::Tutorial().isTutorialEnabled(false);
        G::UI()->ChangeState(StateMenu::home);
        ShowFloatingMenu();
    }

    void ReadUntilLevel() {
        // At most 600 rounds of half a second, so a dialogue that leads to no level ends the loop
        // after some 300 s of play instead of holding the test forever.
        for (int tap = 0; tap < 600 && !IsShown("StartButton"); ++tap) {
            Run(0.5_s);
            if (IsShown("loadingDialogue/buttonPlay")) Tap("loadingDialogue/buttonPlay");
            TapAt(Vector2{960, 500});
        }
    }
    void StartLevel() {
        // Callers may come straight from OpenLevel, which does not wait for the level to be
        // loaded.
        WaitForLevel();
        Run(0.4_s);  // nobody taps faster on what has just appeared
        Tap("StartButton");
        Run(2_s);
    }
    void FindEverything() {
        // Needs a loaded level, as the pointer is not checked. It stops as soon as the level is
        // over, or after 30 finds.
        for (int i = 0; i < 30 && G::GameHiddenObject()->isStarted; ++i) {
            FindOne();
            Run(1_s);
        }
    }
    // To its end, finding something every so many seconds.
    void Play(int pace, bool isGood = true) {
        GameHiddenObject& level = *G::GameHiddenObject();
        // The limit counts seconds, not finds: a pace of 3 allows 134 rounds, one of 11 only 37.
        // An idle player, with `isGood` false, just lets the time pass. The reference is kept
        // throughout, so the level must stay loaded until the loop ends.
        for (int seconds = 0; seconds < 400 && level.isStarted && !level.isPaused; seconds += pace) {
            if (isGood) FindOne();
            Run(Seconds(pace));
        }
    }
    // From the first chapter's games page, with a booster.
    void PlayWithDoubleCash() {
        Chapter* chapter = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
        G::Chapter().SetCurrentChapter(chapter);
        // Set by hand, because the story has not been played up to the games.
        chapter->Save().HOUnlocked = true;
        Run(2_s);
        ClosePopups();
        G::Popup()->ShowPopupChapterMenuSwitch(false, nullptr);
        ASSERT_TRUE(Opens("UIPopupChapterMenuSwitch"));
        Run(1_s);
        // The slot of the double cash, which the callers find active once the level has loaded.
        Tap("slot2");
        Tap("_UIPopupMiniGame/playButton");
    }
    // Only asks for the level. Go on with WaitForLevel or StartLevel, or interfere while it loads.
    void OpenLevel(int level) {
        Run(2_s);
        ClosePopups();
        LoadLevel(level);
    }
};

}  // namespace

TEST(WholeLevel, OfADialogueLeadsOnWithItsOutcome) {
    struct Case {
        const char *leave, *line;
    };
    // Won, cancelled before it began and left after it began. Both ways of not winning lead to the
    // same line of the story.
    for (const Case& c :
         {Case{"", "My things!"}, {"CancelButton", "Half a thimble"}, {"buttonExit", "Half a thimble"}}) {
        SCOPED_TRACE(*c.leave ? c.leave : "won");
        WholeLevel game;
        Chapter* chapter = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
        G::Chapter().ForceUnlock(chapter);
        G::Chapter().ChapterStart(chapter);
        G::Chapter().subChapterFileName = "s01e01c01-the-pressed-flower";
        G::UI()->ChangeState(StateMenu::loadDialogue);
        game.ReadUntilLevel();
        // The CancelButton belongs to the time before the beginning, so that case must not start
        // the level.
        bool isPlayed = std::string(c.leave) != "CancelButton";
        if (isPlayed) game.StartLevel();
        *c.leave ? game.Tap(c.leave) : game.FindEverything();
        // The level is gone before the dialogue is ready, so the loading panel has to be gone as
        // well.
        auto isBack = [&] { return !G::GameHiddenObject() && !game.IsShown("PanelLoading"); };
        EXPECT_TRUE(game.RunUntil(isBack));
        game.Run(10_s);
        // Fatal, because the next lines read through it.
        ASSERT_TRUE(KD::nodeData);
        EXPECT_EQ(Scenes::Active()->Name(), "SceneDialogue");
        EXPECT_NE(KD::nodeData->comments.at(0).find(c.line), std::string::npos) << KD::nodeData->comments[0];
    }
}

TEST(WholeLevel, OfADialogueCountsOnceForTheStory) {
    // From 3 stamps a victory leads to 3 + 2 = 5 and a defeat to 3 - 1 = 2. Counted twice, they
    // would be 7 and 1.
    for (auto [isWon, stamps] : {std::pair(true, "5"), {false, "2"}}) {
        WholeLevel game;
        G::Data().UserData->SetKeyValue("stamps", "3");
        game.OpenLevel(1);
        game.WaitForLevel();
        CoreEngineLoader& loader = *G::CoreEngineLoader();
        // The level was opened without a dialogue, so the values one would pass along are filled
        // in here, and the outcome is set without playing.
        loader.initVals = {{"KVP_Key", "stamps"}, {"KVP_Success", "+2"}, {"KVP_Fail", "-1"}};
        loader.isWon = isWon;
        loader.UnloadGameEngine();
        game.Run(3_s);
        EXPECT_EQ(G::Data().UserData->GetKeyValue("stamps")->value, stamps);
    }
}

TEST(WholeLevel, LeavesTheMenuAsItWas) {
    WholeLevel game;
    // Only the roots that are active now are noted, since these have to come back. The pointers
    // are used again after two levels, so the home scene must stay loaded, merely switched off.
    std::vector<SceneObject*> roots;
    for (SceneObject* root : Scenes::Active()->Roots())
        if (root->IsActive()) roots.push_back(root);
    game.OpenLevel(1);
    game.StartLevel();
    for (SceneObject* root : roots) EXPECT_FALSE(root->IsActive()) << root->name;

    // From one level to the next there is no way through the menu.
    G::CoreEngineLoader()->SetNextChallenge();
    G::CoreEngineLoader()->LoadGameEngine();
    game.StartLevel();
    EXPECT_EQ(G::GameHiddenObject()->challenge->Level, 2);

    // Unloading has to end even though the game's time almost stands still, and it has to set the
    // scale back to 1.
    Time::SetScale(0.0001);  // a booster freezes it
    int first = 0, second = 0;
    G::CoreEngineLoader()->UnloadGameEngine([&] { ++first; });
    game.Frame();
    // Asked for again one frame later, while the first unloading is under way. Only the first
    // callback may run, or whatever follows a level would happen twice.
    G::CoreEngineLoader()->UnloadGameEngine([&] { ++second; });
    game.Run(5_s);
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 0);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_EQ(G::UI()->currentStateMenu, StateMenu::home);
    EXPECT_EQ(Scenes::All().size(), 2u) << "home and what survives";
    for (SceneObject* root : roots) EXPECT_TRUE(root->IsActive()) << root->name;
    EXPECT_FALSE(G::GameHiddenObject());
}

TEST(WholeLevel, SellsNothingToWhoeverIsStillSearchingWhenItIsLost) {
    WholeLevel game;
    G::Player().Save().VivUziv = 3;
    game.OpenLevel(1);
    game.StartLevel();
    // Six things count as found without a search, so the player loses in the middle of the level.
    G::GameHiddenObject()->conditionChecker->AddObjectsSelected(6);
    G::GameHiddenObject()->timeRemaining = 1;
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("FailedPanel"); }));
    // Three taps within about 1.2 s, at the very place where the button comes to lie. They stand
    // for a player who is still searching and must not buy anything.
    for (int tap = 0; tap < 3; ++tap) game.TapAt(Vector2{960, 400}), game.Run(0.4_s);
    EXPECT_EQ(G::Player().VivUziv(), 3);
    game.Run(1_s);
    // The same place again, after the panel has been up for a while. This tap does spend all 3,
    // which shows that the earlier ones had hit the right spot.
    game.TapAt(Vector2{960, 400});
    EXPECT_EQ(G::Player().VivUziv(), 0) << "the button lies there";
}

TEST(WholeLevel, LeadsToTheWorkshopWhenItIsLost) {
    WholeLevel game;
    game.OpenLevel(1);
    game.StartLevel();
    G::GameHiddenObject()->timeRemaining = 1;
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("FailedPanel"); }));
    // Waits until the panel takes taps, which it ignores when it has only just appeared.
    game.Run(1.5_s);
    game.Tap("TechButton");
    game.Run(5_s);
    EXPECT_FALSE(G::GameHiddenObject());
    EXPECT_EQ(Scenes::Active()->Name(), "SceneHome");
    EXPECT_TRUE(game.IsShown("UIPanelTechUpgrade"));
}

TEST(WholeLevel, GivesWayToASideStory) {
    WholeLevel game;
    game.OpenLevel(1);
    game.StartLevel();
    const std::string& story = G::GameDB().DB->Shards.front()->FileName;
    G::StatusBar()->StartShard(story);
    // Expected to fail: the whole 10 s pass, and home must not be the current state at any check.
    EXPECT_FALSE(game.RunUntil([] { return G::UI()->currentStateMenu == StateMenu::home; }, 10_s))
        << "where the player could open something else";
    EXPECT_TRUE(G::Data().UserData->GetShardSaveByFilename(story)->Played);
    EXPECT_EQ(Scenes::Active()->Name(), "SceneDialogue");
    EXPECT_FALSE(G::GameHiddenObject());
}

TEST(WholeLevel, CanBeCancelledWhileItLoads) {
    // Eight games, each cancelled one frame later than the one before, counted from the moment the
    // loader's scene is active. That covers different stages of loading.
    for (int frames = 0; frames < 8; ++frames) {
        SCOPED_TRACE(frames);
        WholeLevel game;
        game.OpenLevel(1);
        ASSERT_TRUE(game.RunUntil([] { return G::CoreEngineLoader()->loaderSceneActive; }));
        game.Frames(frames);
        G::CoreEngineLoader()->UnloadGameEngine();
        game.Run(5_s);
        EXPECT_EQ(Scenes::Active()->Name(), "SceneHome");
        EXPECT_FALSE(G::GameHiddenObject());
        // Looks for the level's room itself, which could be left over even when the manager is
        // gone.
        EXPECT_FALSE(SceneObject::FindActive("reading-room(Clone)"));
    }
}

TEST(WholeLevel, GivingItUpCostsALife) {
    WholeLevel game;
    Booster& lives = *G::BoosterManager().GetBooster(BoosterType::lifes);
    lives.SetAmount(3);
    game.OpenLevel(1);
    game.WaitForLevel();
    // Before the beginning the key leads home, and all 3 lives remain. After it the key does
    // nothing to the level, and only buttonExit leaves it, for one life.
    game.Key("Escape");
    game.Run(3_s);
    EXPECT_EQ(Scenes::Active()->Name(), "SceneHome");
    EXPECT_EQ(lives.amount(), 3) << "it had not begun";

    game.OpenLevel(1);
    game.StartLevel();
    game.Key("Escape");
    game.Run(3_s);
    ASSERT_TRUE(G::GameHiddenObject()) << "the key leads out of panels only";
    game.Tap("buttonExit");
    game.Run(3_s);
    EXPECT_EQ(Scenes::Active()->Name(), "SceneHome");
    EXPECT_EQ(lives.amount(), 2);
}

TEST(WholeLevel, EachOfTheFirstChapterCanBeWonAndLost) {
    WholeLevel game;
    // All 30 rounds share one game, so each level is opened over the result of the one before,
    // which OpenLevel has to clear away.
    for (int level = 1; level <= 15; ++level)
        for (bool isGood : {true, false}) {
            SCOPED_TRACE("level " + std::to_string(level) + (isGood ? ", good" : ", idle"));
            game.OpenLevel(level);
            game.StartLevel();
            game.Play(3, isGood);
            game.Run(5_s);
            EXPECT_TRUE(game.IsShown(isGood ? "HOResult" : "FailedPanel"));
        }
}

// Also than those who let things fall off the belt and find them when they come anew.
TEST(WholeLevel, ScoresMoreForQuickerPlayers) {
    WholeLevel game;
    for (int level : {5, 10, 13}) {
        // Infinite at first, so that the quickest pace passes whatever it scores. Each slower pace
        // then has to stay strictly below the one before it.
        float quicker = INFINITY;
        for (int pace : {3, 7, 11}) {
            game.OpenLevel(level);
            game.StartLevel();
            game.Play(pace);
            game.Run(2_s);  // the seconds left count, too
            // Read while the level is still loaded behind its result.
            float score = G::GameHiddenObject()->score;
            EXPECT_LT(score, quicker) << "level " << level << ", one in " << pace << " s";
            quicker = score;
        }
    }
}

TEST(WholeLevel, GoesOnBelowANoticeAndIsPlayedAfterIt) {
    WholeLevel game;
    game.OpenLevel(1);
    game.StartLevel();
    G::Popup()->ShowAdsUnavailable();
    ASSERT_TRUE(game.Opens("UIPopupConfirmation"));
    // The notice lies over the level without stopping it, and the key below closes the notice
    // alone.
    EXPECT_FALSE(G::GameHiddenObject()->isPaused);
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupConfirmation"));
    game.FindEverything();
    EXPECT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult"); }));
}

TEST(WholeLevel, CostsOneLifeAndKeepsItsBoostersHoweverItGoesOn) {
    WholeLevel game;
    Booster &lives = *G::BoosterManager().GetBooster(BoosterType::lifes),
            &doubleCash = *G::BoosterManager().GetBooster(BoosterType::doubleCash);
    // In the end 4 lives and 2 boosters are left: the cancelled level takes nothing, the one that
    // begins takes one of each, and playing on after the defeat takes no more.
    lives.SetAmount(5);
    doubleCash.SetAmount(3);
    G::Player().Save().VivUziv = 3;

    game.PlayWithDoubleCash();
    game.WaitForLevel();
    EXPECT_TRUE(G::BoosterManager().IsActive(BoosterType::doubleCash));
    game.Tap("CancelButton");
    game.Run(3_s);
    EXPECT_FALSE(G::BoosterManager().IsActive(BoosterType::doubleCash));
    EXPECT_EQ(doubleCash.amount(), 3) << "the level has not begun";

    game.PlayWithDoubleCash();
    game.StartLevel();
    for (int i = 0; i < 6; ++i) game.FindOne();
    G::GameHiddenObject()->timeRemaining = 1;
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("FailedPanel"); }));
    game.Run(1.5_s);
    game.Tap("ReplayButton");
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    game.Run(1_s);
    // Closes only the menu for a replay. The failed panel is still below it, with the button to
    // play on.
    game.Key("Escape");
    game.Run(1_s);
    game.Tap("PlayOnButton");
    EXPECT_TRUE(G::BoosterManager().IsActive(BoosterType::doubleCash)) << "the player only had a look";
    game.Tap("buttonExit");
    game.Run(3_s);
    EXPECT_EQ(Scenes::Active()->Name(), "SceneHome");
    EXPECT_EQ(lives.amount(), 4);
    EXPECT_EQ(doubleCash.amount(), 2);
}

TEST(WholeLevel, CostsNoLifeOnceItIsWon) {
    WholeLevel game;
    Booster& lives = *G::BoosterManager().GetBooster(BoosterType::lifes);
    lives.SetAmount(5);
    game.OpenLevel(1);
    game.StartLevel();
    // Stops once the level is won but can still be looked at, so the player leaves by the exit and
    // not by the FinishButton. The victory has to be saved all the same.
    while (!game.IsShown("FinishButton") && G::GameHiddenObject()->isStarted) {
        game.FindOne();
        game.Run(1_s);
    }
    game.Tap("buttonExit");
    game.Run(3_s);
    EXPECT_TRUE(
        G::Data().UserData->GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, 1)->ChallengeCompleted);
    EXPECT_EQ(lives.amount(), 5);
}

TEST(WholeLevel, SellsNoLifeWhenOneHasComeBackMeanwhile) {
    WholeLevel game;
    Booster& lives = *G::BoosterManager().GetBooster(BoosterType::lifes);
    // The only life goes with the lost level, so the first attempt at a replay finds none.
    lives.SetAmount(1);
    game.PlayWithDoubleCash();
    game.StartLevel();
    G::GameHiddenObject()->timeRemaining = 1;
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("FailedPanel"); }));
    game.Run(1.5_s);
    game.Tap("ReplayBlockedButton");
    EXPECT_TRUE(game.Opens("UIPopupNotEnoughCurrency")) << "none is left";
    game.Run(1_s);
    game.Tap("UIPopupNotEnoughCurrency/buttonClose");
    game.Run(1_s);

    // 1800 s on the device's clock bring one life back. The panel still shows the blocked button,
    // but the tap has to count anew and lead to the menu.
    DeviceClock::Advance(TimeSpan::FromSeconds(1800));
    game.Tap("ReplayBlockedButton");
    EXPECT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    EXPECT_EQ(lives.amount(), 1);
}

TEST(WholeLevel, CanBeginAfterAnotherSceneHasTakenThePlaceOfOne) {
    WholeLevel game;
    game.OpenLevel(1);
    game.StartLevel();
    // Takes the scene away without asking the loader to unload. The loader has to notice by
    // itself, or it would take the old level for a running one and open no other.
    G::UI()->ChangeState(StateMenu::home);
    game.Run(3_s);
    EXPECT_FALSE(G::CoreEngineLoader()->loaderSceneActive);
    game.OpenLevel(1);
    game.WaitForLevel();
}
