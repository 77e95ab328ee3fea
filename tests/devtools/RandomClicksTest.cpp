/*
 * Plays the whole game with random presses and then checks that it still works. A player object
 * owns the game and a seeded random source; it finds the buttons in the live scenes anew for each
 * press, since the last one may have changed them. Play roams anywhere, PlayLevel goes through one
 * level, and after each the tests go home, answer open popups and turn a page. A failure stops the
 * rounds, and the trace tells in which one it happened.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Random.h"
#include "platform/ui/Button.h"
#include "platform/ui/Input.h"
#include "saves/DataManager.h"
#include "support/DirtyRegionChecker.h"
#include "support/PlayerGame.h"

namespace {

// A monkey test: presses whatever button there is, anywhere in the game.
class CuriousPlayer {
public:
    explicit CuriousPlayer(TestGame::Options options = {}) : game(options) {
        game.StartAll();
        GoHome();
    }

    void Play(Seconds time) {
        for (double left = time.value; left > 0;) {
            // The upper bound is not included, so one turn in twelve is the back key.
            random.Range(0, 12) == 0 ? game.Key("Escape") : PressOneOf(ButtonsIn(Scenes::All()));
            // One pause in four is a full second and the others average 0.15, about 0.36 together,
            // so a minute holds some 165 presses.
            double pause = random.Range(0, 4) == 0 ? 1 : random.Range(0.0f, 0.3f);
            Pass(Seconds(pause));
            left -= pause;
        }
    }

    // With two fingers, until the level is left; then the back key leads out of it.
    void PlayLevel(const std::shared_ptr<LevelMenuChallengeDB>& row) {
        ::CoreEngineLoader& loader = *G::CoreEngineLoader();
        // The loader has to know the level and its save before it loads.
        loader.SetChallenge(G::Data().UserData->GetLevelMenuChallengeSave(row->ChapterId, row->Level), row);
        loader.LoadGameEngine();
        game.RunUntil([&] { return loader.loaderSceneActive; });
        // The limit of 200 ends the play even if the random presses never finish the level.
        for (int taps = 0; taps < 200 && loader.loaderSceneActive; ++taps) {
            if (random.Range(0, 30) == 0) game.Key("Escape");
            PressTwo();
            Pass(Seconds(random.Range(0.0f, 0.5f)));
        }
        for (int i = 0; i < 50 && loader.loaderSceneActive; ++i) {
            game.Key("Escape");
            Pass(2_s);
        }
        EXPECT_FALSE(loader.loaderSceneActive);
        // A level that was left while paused must not leave the game's time standing still.
        EXPECT_EQ(Time::Scale(), 1);
    }

    // Answers all that asks, and sees whether the pages can still be turned.
    void ExpectThatHomeWorks() {
        GoHome();
        Pass(7_s);  // by then a lost connection is back, and has said so
        auto isAway = [] { return G::UI()->currentStateMenu != StateMenu::home || !G::UI()->menu; };
        // At most 300 answers, so a popup that keeps coming back fails the check below instead of
        // hanging the test.
        for (int i = 0; i < 300 && (G::Popup()->IsPopupActive() || isAway()); ++i) {
            if (isAway()) GoHome();  // an answer may lead to another scene
            // An even chance of the back key or a button. Only the surviving scene is searched
            // here, so presses cannot wander through the menu below.
            random.Range(0, 2) ? game.Key("Escape") : PressOneOf(ButtonsIn({Scenes::Surviving()}));
            Pass(1_s);
        }
        EXPECT_FALSE(G::Popup()->IsPopupActive());
        if (game.IsShown("UIPanelLanguageSelection")) game.Tap("UIPanelLanguageSelection/doneButton");
        G::UI()->menu->OnGotoPanel(PanelMenuType::quiz);
        Pass(1_s);
        game.Tap("pageQuiz/buttonClose");
        Pass(1_s);
        EXPECT_TRUE(game.IsShown("pageMain"));
        EXPECT_FALSE(game.IsShown("pageQuiz"));
    }

private:
    void Pass(Seconds time) {
        // Running the game does not stand for the device's clock, so both are moved by the same
        // time.
        DeviceClock::Advance(TimeSpan::FromSeconds(time.value));
        game.Run(time);
    }

    void GoHome() {
        G::UI()->ChangeState(StateMenu::home);
        Pass(3_s);
    }

    static std::vector<Button*> ButtonsIn(const std::vector<Scene*>& scenes) {
        std::vector<Button*> buttons;
        for (Scene* scene : scenes)
            for (SceneObject* root : scene->Roots())
                for (Button* button : root->GetComponentsInChildren<Button>()) buttons.push_back(button);
        return buttons;
    }

    void PressTwo() {
        std::vector<Button*> buttons = ButtonsIn(Scenes::All());
        if (buttons.empty()) return;
        // Both places are found before either finger goes down, because a press may remove the
        // other button. The two may also be the same button.
        Vector2 places[2];
        for (Vector2& place : places)
            place = game.MiddleOf(*buttons[random.Range(0, int(buttons.size()))]->object);
        // Both fingers go down in one frame and up in the next, so the presses overlap.
        for (bool down : {true, false}) {
            for (int finger : {0, 1}) Input::ReportPointer(finger, places[finger], down);
            game.Frame();
        }
    }

    void PressOneOf(const std::vector<Button*>& buttons) {
        if (buttons.empty()) return;
        game.TapAt(*buttons[random.Range(0, int(buttons.size()))]->object);
    }

    PlayerGame game;
    // The flag is 0 by default, so a plain run plays the same game each time and a failure can be
    // repeated.
    Random random{20240510 + uint64_t(testing::GTEST_FLAG(random_seed))};
};

}  // namespace

// --gtest_random_seed=N plays other games.
TEST(WholeGame, SurvivesACuriousPlayer) {
    CuriousPlayer player;
    for (int minute = 1; minute <= 10 && !testing::Test::HasFailure(); ++minute) {
        SCOPED_TRACE("after " + std::to_string(minute) + " minutes");
        player.Play(60_s);
        player.ExpectThatHomeWorks();
    }
}

TEST(WholeGame, LetsACuriousPlayerOutOfItsLevels) {
    CuriousPlayer player;
    for (int level = 0; level < 15 && !testing::Test::HasFailure(); ++level) {
        SCOPED_TRACE("level " + std::to_string(level + 1));
        // Takes the first 15 rows by index, so the table must have at least that many.
        player.PlayLevel(G::GameDB().DB->LevelMenuChallenges[size_t(level)]);
        player.ExpectThatHomeWorks();
    }
}

TEST(WholeGame, LooksRightThoughOnlyChangesAreDrawn) {
    CuriousPlayer player({.width = 640, .height = 360, .draw = true});
    DirtyRegionChecker viewer;
    player.Play(20_s);
    // Both counts guard the test itself: without enough resting frames and small changes, it would
    // have compared next to nothing.
    EXPECT_GT(viewer.restingFrames, 100);
    EXPECT_GT(viewer.smallChanges, 100);
}
