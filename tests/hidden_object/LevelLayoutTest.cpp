/*
 * Measures where the controls of a level lie on the screen. One test starts a game for each of
 * three screen sizes and checks that the controls are large enough, lie inside the screen and keep
 * clear of one another. The other brings up the finish button on the narrowest shape and compares
 * its place with the clock.
 */
#include <gtest/gtest.h>

#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "menus/tutorial/TutorialManager.h"
#include "support/PlayerGame.h"

TEST(LevelLayout, FingersReachEveryControlOnEveryScreen) {
    struct Case {
        int width, height;
    };
    for (const Case& c : {Case{1280, 720}, Case{2340, 1080}, Case{1024, 768}}) {
        SCOPED_TRACE(c.width);
        PlayerGame game({.width = c.width, .height = c.height});
        game.AcceptAgreement();
        game.StartAll();
        game.LoadLevel(1);
        game.WaitForLevel();

        const char* const names[] = {"playArea",
                                     "buttonExit",
                                     "timeFreeze",
                                     "resetConveyorBeltItem",
                                     "instantProcessing",
                                     "hintSuperGoggle",
                                     "objectProcessingSpeedUp",
                                     "HintPanelButton",
                                     "ConveyorBeltLayoutGroup",
                                     "droneCyan",
                                     "droneYellow",
                                     "droneMagenta",
                                     "warehouse",
                                     "comboBar",
                                     "amounts"};
        std::vector<std::pair<std::string, Rect>> placed;
        for (const char* name : names) {
            Rect rect = game.PlaceOf(*game.Find(name));
            // The smaller side is scaled to a screen 1080 high, so one limit fits all sizes: at a
            // height of 720, 40 pixels count as 40 * 1080 / 720 = 60 and just pass.
            EXPECT_GE(std::min(rect.width, rect.height) * 1080 / float(c.height), 60) << name;
            EXPECT_TRUE(rect.x >= -1 && rect.y >= -1 && rect.x + rect.width <= float(c.width) + 1 &&
                        rect.y + rect.height <= float(c.height) + 1)
                << name << " sticks out";
            // Comparing with the controls placed before is enough to meet each pair once, 105
            // pairs for the 15 names.
            for (const auto& [other, otherRect] : placed) {
                Rect common = rect.Intersection(otherRect);
                // Two controls overlap only if they share more than a pixel both ways. Neighbours
                // that touch along an edge have a long but flat common part, and pass.
                EXPECT_LE(std::min(common.width, common.height), 1) << name << " covers " << other;
            }
            placed.push_back({name, rect});
        }
    }
}

TEST(LevelLayout, LeavesRoomBesideTheGoals) {
    PlayerGame game({.width = 1024, .height = 768});
    game.AcceptAgreement();
    game.StartAll();
    G::Tutorial().isTutorialEnabled(false);
    game.LoadLevel(9);
    game.WaitForLevel();
    game.Tap("StartButton");
    game.Run(5_s);
    // Counting 15 things as found brings up the finish button without playing that far.
    UIPanelChallengeConditionChecker::myInstance()->AddObjectsSelected(15);
    game.Run(1_s);
    ASSERT_TRUE(game.IsShown("FinishButton"));
    Rect place = game.PlaceOf(*game.Find("FinishButton")), clock = game.PlaceOf(*game.Find("amounts/time"));
    EXPECT_LE(place.x + place.width, clock.x);
}
