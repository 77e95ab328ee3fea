/*
 * Plays the whole game with random input and checks that it still works afterwards. The player
 * object owns the game and a random source: turn by turn it presses Escape or one of the buttons
 * found in the scenes, then lets some time pass. After a minute of that it must get back to a home
 * screen whose pages still turn. The second test plays the same way with drawing on, while a
 * viewer counts what it sees.
 */
#include <gtest/gtest.h>

#include "platform/text/DeviceClock.h"
#include "platform/text/Random.h"
#include "platform/ui/Button.h"
#include "support/PickyViewer.h"
#include "support/PlayerGame.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/UIMenu.h"
#include "ui/popups/UIPopupManager.h"

namespace {

// Presses whatever button there is, anywhere in the game.
class CuriousPlayer {
public:
    explicit CuriousPlayer(TestGame::Options options = {}) : game(options) {
        game.StartAll();
        GoHome();
    }

    void Play(Seconds time) {
        for (double left = time.value; left > 0;) {
            // One turn in twelve is Escape. The buttons are gathered anew each turn, since the
            // press before may have removed some or brought others.
            random.Range(0, 12) == 0 ? game.Key("Escape") : PressOneOf(ButtonsIn(Scenes::All()));
            // A quarter of the pauses last a full second, the rest under 0.3 s. That is about 0.36
            // s on average, so 60 s hold some 165 presses.
            double pause = random.Range(0, 4) == 0 ? 1 : random.Range(0.0f, 0.3f);
            Pass(Seconds(pause));
            left -= pause;
        }
    }

    // Answers all that asks, and sees whether the pages can still be turned.
    void ExpectThatHomeWorks() {
        GoHome();
        Pass(7_s);  // by then a lost connection is back, and has said so
        auto isAway = [] { return G::UI()->currentStateMenu != StateMenu::home || !G::UI()->menu; };
        // The bound of 300 rounds turns a popup that never closes into a failed check below
        // instead of an endless test.
        for (int i = 0; i < 300 && (G::Popup()->IsPopupActive() || isAway()); ++i) {
            if (isAway()) GoHome();  // an answer may lead to another scene
            random.Range(0, 2) ? game.Key("Escape") : PressOneOf(ButtonsIn({Scenes::Surviving()}));
            Pass(1_s);
        }
        EXPECT_FALSE(G::Popup()->IsPopupActive());
        if (game.IsShown("UIPanelLanguageSelection")) game.Tap("UIPanelLanguageSelection/buttonClose");
        G::UI()->menu->OnGotoPanel(PanelMenuType::quiz);
        Pass(1_s);
        game.Tap("pageQuiz/buttonClose");
        Pass(1_s);
        EXPECT_TRUE(game.IsShown("pageMain"));
        EXPECT_FALSE(game.IsShown("pageQuiz"));
    }

private:
    void Pass(Seconds time) {
        // Clock and game move by the same amount, so that waits measured on the device clock and
        // waits counted in frames end together.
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

    void PressOneOf(const std::vector<Button*>& buttons) {
        // Without this, an empty list would be indexed at 0.
        if (buttons.empty()) return;
        game.TapAt(*buttons[random.Range(0, int(buttons.size()))]->object);
    }

    PlayerGame game;
    // The seed is fixed but for the flag, so a failure can be played again with the same flag.
    Random random{20240510 + uint64_t(testing::GTEST_FLAG(random_seed))};
};

}  // namespace

// --gtest_random_seed=N plays other games.
TEST(WholeGame, SurvivesACuriousPlayer) {
    CuriousPlayer player;
    // Stops at the first failure, so the trace names the minute in which the game broke.
    for (int minute = 1; minute <= 10 && !testing::Test::HasFailure(); ++minute) {
        SCOPED_TRACE("after " + std::to_string(minute) + " minutes");
        player.Play(60_s);
        player.ExpectThatHomeWorks();
    }
}

TEST(WholeGame, LooksRightThoughOnlyChangesAreDrawn) {
    CuriousPlayer player({.width = 640, .height = 360, .draw = true});
    PickyViewer viewer;
    player.Play(20_s);
    // Both counts must pass 100, else the viewer has seen too little for the test to mean much.
    EXPECT_GT(viewer.restingFrames, 100);
    EXPECT_GT(viewer.smallChanges, 100);
}
