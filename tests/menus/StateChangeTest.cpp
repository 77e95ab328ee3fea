/*
 * Checks that a change of menu state ends with the right scene, the right state and no overlay.
 * The fixture starts at home and collects the states the manager reports; the tests ask for
 * changes, let time pass and leave the final check to one shared helper, which waits for the
 * overlay to go. Covered are overlapping and nested requests, a scene that cannot be loaded and a
 * level put beside the menu.
 */
#include <gtest/gtest.h>

#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "support/TestGame.h"

namespace {

// At home, with the states that were reported.
struct StateChange : testing::Test {
    StateChange() {
        G::UI()->Init();
        game.LoadScene("SceneHome");
        G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
        G::UI()->OnChangeStateFinished += [this](StateMenu state) { reported.push_back(state); };
    }

    bool IsCovered() const {
        CanvasGroup* panel = G::Popup()->Overlay().panelLoading;
        return panel && panel->object->IsActive();
    }
    // The wait ends at once if no overlay is up, so after a request some time must pass first
    // where the overlay still has to appear.
    void ExpectAt(StateMenu state, const std::string& scene) {
        EXPECT_TRUE(game.RunUntil([&] { return !IsCovered(); }, 5_s)) << "the overlay stays";
        EXPECT_EQ(Scenes::Active()->Name(), scene);
        EXPECT_EQ(EnumName(G::UI()->currentStateMenu), EnumName(state));
        EXPECT_EQ(G::UI()->targetStateMenu, state);
    }

    TestGame game;
    std::vector<StateMenu> reported;
};

}  // namespace

TEST_F(StateChange, OpensTheSceneBehindTheOverlay) {
    int callbacks = 0;
    G::UI()->ChangeState(StateMenu::storyMenu, "", nullptr, [&] { ++callbacks; });
    game.RunUntil([] { return Scenes::Active()->Name() == "SceneStoryMenu"; });
    // The new scene is active at this moment, so anything less than full opacity would let the
    // switch show through.
    EXPECT_EQ(G::Popup()->Overlay().panelLoading->alpha, 1);
    ExpectAt(StateMenu::storyMenu, "SceneStoryMenu");
    EXPECT_EQ(callbacks, 1);
    EXPECT_EQ(reported, std::vector{StateMenu::storyMenu});
}

TEST_F(StateChange, EndsAtTheLastRequest) {
    // A request meets the overlay while it fades in, the load, or the overlay while it fades out.
    for (double pause : {0.0, 0.2, 0.5, 0.52, 0.55, 0.7}) {
        SCOPED_TRACE(pause);
        G::UI()->ChangeState(StateMenu::storyMenu);
        game.Run(Seconds(pause));
        G::UI()->ChangeState(StateMenu::characterGallery);
        game.Run(Seconds(pause));
        // With a pause of 0.2 this request comes 0.4 s after the first. Only the last report is
        // compared, and each round ends at home, where the next one begins.
        G::UI()->ChangeState(StateMenu::home);
        game.Run(0.1_s);
        ExpectAt(StateMenu::home, "SceneHome");
        EXPECT_EQ(reported.back(), StateMenu::home);
    }
}

TEST_F(StateChange, LeadsOnFromWithinAnother) {
    // Where the scene is there already, and where it must be loaded
    for (StateMenu first : {StateMenu::home, StateMenu::characterGallery}) {
        // The second request is made from inside the callback of the first, and it is the one that
        // must win.
        G::UI()->ChangeState(first, "", nullptr, [] { G::UI()->ChangeState(StateMenu::storyMenu); });
        game.Run(1_s);
        ExpectAt(StateMenu::storyMenu, "SceneStoryMenu");
        G::UI()->ChangeState(StateMenu::home);
        game.Run(0.1_s);
        ExpectAt(StateMenu::home, "SceneHome");
    }
}

TEST_F(StateChange, HidesTheOverlayWithoutANewScene) {
    for (StateMenu state : {StateMenu::home, StateMenu::storySynopsis, StateMenu::all}) {
        G::UI()->ChangeState(state);
        game.Run(0.1_s);
        ExpectAt(state, "SceneHome");
    }
}

TEST_F(StateChange, StaysWhereItIsWhenTheSceneIsMissing) {
    game.ExpectError("There is no scene NoSuchLevel");
    G::UI()->ChangeState(StateMenu::CoreGameEngine, "NoSuchLevel");
    game.Run(0.1_s);
    ExpectAt(StateMenu::home, "SceneHome");
    EXPECT_EQ(reported.back(), StateMenu::home);
}

TEST_F(StateChange, PutsLevelsBesideTheMenu) {
    G::UI()->ChangeState(StateMenu::CoreGameEngine, "CoreEngineLoaderScene");
    game.Run(0.1_s);
    ExpectAt(StateMenu::CoreGameEngine, "CoreEngineLoaderScene");
    EXPECT_TRUE(Scenes::Find("SceneHome"));

    // The way back, as the loader of levels goes it; the next change replaces the scene again.
    Scenes::Unload(Scenes::Active());
    game.Frames(3);
    // ChangeState() without a state goes to the target set here.
    G::UI()->targetStateMenu = StateMenu::home;
    G::UI()->ChangeState();
    ExpectAt(StateMenu::home, "SceneHome");
    G::UI()->ChangeState(StateMenu::storyMenu);
    game.Run(0.1_s);
    ExpectAt(StateMenu::storyMenu, "SceneStoryMenu");
    EXPECT_FALSE(Scenes::Find("SceneHome"));
}
