/*
 * Takes the started game through menu states and scenes, and checks which scene is active, how
 * many stay loaded and which language a title has.
 */
#include <gtest/gtest.h>

#include "menus/UIManager.h"
#include "platform/data/Locales.h"
#include "platform/object/Scenes.h"
#include "support/PlayerGame.h"

TEST(MenuScenes, LeadBackHomeByButtonAndBackKey) {
    PlayerGame game;
    game.StartAll();
    using enum StateMenu;
    for (StateMenu state : {storyMenu, playPrologue, characterGallery, characterAward}) {
        for (bool byKey : {false, true}) {
            if (byKey && state == storyMenu) continue;  // there it asks whether to quit
            G::UI()->ChangeState(state);
            game.Run(2_s);
            // Without this check the one for SceneHome below would also pass if the state had not
            // changed the scene.
            EXPECT_NE(Scenes::Active()->Name(), "SceneHome") << EnumName(state);
            byKey ? game.Key("Escape") : game.Tap("buttonHome");
            game.Run(2_s);
            EXPECT_EQ(Scenes::Active()->Name(), "SceneHome") << EnumName(state) << (byKey ? " by key" : "");
            EXPECT_EQ(Scenes::All().size(), 2u) << EnumName(state) << ": home and what survives";
        }
    }
}

TEST(MenuScenes, SpeakTheChosenLanguageAtOnce) {
    PlayerGame game;
    game.StartAll();
    Locales::Select("de");
    game.LoadScene("SceneStoryMenu");
    // The title is read straight after loading, with no time run here for a late translation.
    EXPECT_EQ(game.TextOf("textTitle"), "Geschichten");
}
