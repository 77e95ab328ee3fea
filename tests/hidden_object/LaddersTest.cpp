/*
 * Plays the regular levels of whole chapters in a running game until each is won, to show that
 * they can be. The test takes a chapter from its parameter, unlocks it, raises the upgrades to
 * their maximum and hands one save after another to Play(). Play() loads the level, finds things
 * until it ends and unloads it; whether it was won is then read from the save.
 */
#include <gtest/gtest.h>

#include "core/records/Ladder.h"
#include "core/records/save/UserData.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/meta/Ability.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

// The whole game is played elsewhere, with the ladders of its first chapters.
class Ladders : public testing::TestWithParam<int> {
protected:
    void BuyAllUpgrades() {
        for (Ability* ability : game.Upgrades()) {
            ability->Save().Level = ability->GetAbilityLevelMaximum();
            ability->Load();
        }
    }

    void Play(const std::shared_ptr<LevelMenuChallengeSave>& level) {
        // Filled up before each attempt, so that lost ones cannot use up the lives needed for the
        // next.
        G::BoosterManager().GetBooster(BoosterType::lifes)->SetAmount(5);
        G::CoreEngineLoader()->SetChallenge(level);
        G::CoreEngineLoader()->LoadGameEngine();
        game.WaitForLevel();
        game.Run(1_s);
        game.Tap("StartButton");
        game.Run(2_s);
        const GameHiddenObject& play = *G::GameHiddenObject();
        // A pause ends the loop as well as the end of the level does, so nothing that pauses may
        // come up during play.
        while (play.isStarted && !play.isPaused) {
            game.FindOne();
            game.Run(3_s);
        }
        game.Run(3_s);
        G::CoreEngineLoader()->UnloadGameEngine();
        game.Run(2_s);
        game.ClosePopups();
    }

    PlayerGame game;
};

TEST_P(Ladders, CanBeWon) {
    game.StartAtHome();
    // A lesson would pause the level and so end the loop in Play() early.
    G::Tutorial().isTutorialEnabled(false);
    Chapter* chapter = G::Chapter().GetChapter(GetParam());
    G::Chapter().ForceUnlock(chapter);
    chapter->Save().HOUnlocked = true;
    G::Chapter().SetCurrentChapter(chapter);
    BuyAllUpgrades();
    for (int level = 1; level <= RegularLevels(GetParam()); ++level) {
        auto save = G::Data().UserData->GetLevelMenuChallengeSave(GetParam(), level);
        // Colours in a row take some luck here, as nobody recolours them.
        for (int attempt = 0; attempt < 20 && !save->ChallengeCompleted; ++attempt) Play(save);
        // This does not stop the test, so one run names all the levels of the chapter that were
        // not won in 20 attempts.
        EXPECT_TRUE(save->ChallengeCompleted) << "level " << level;
    }
}

INSTANTIATE_TEST_SUITE_P(Of, Ladders, testing::Values(1010104, 1010201, 1010202));
