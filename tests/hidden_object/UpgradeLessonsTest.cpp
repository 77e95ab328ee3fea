/*
 * Follows the lesson that gives a wider belt away, with the game killed once at each of its steps.
 * OpenWorkshop starts a game without money, Place tells the step from what is open, and Follow
 * turns it into the next tap. They keep nothing between calls and ask the managers anew, so they
 * serve the replaced game as well as the killed one.
 */
#include <gtest/gtest.h>

#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "platform/text/DeviceClock.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"
#include "ui/framework/UIManager.h"
#include "ui/popups/UIPopupManager.h"
#include "ui/tutorial/TutorialManager.h"
#include "ui/tutorial/UIPopupTutorial.h"

using enum TutorialType;

namespace {

Ability& Belt() {
    return *G::ConveyorBeltManager().GetAbility("conveyorBelt_capacity");
}

// Where the player is on the way to a wider belt.
std::string Place() {
    // The lesson's text is asked first, then the timer, then the popup. The panel may be missing,
    // which counts as being nowhere, like the time between two steps.
    const UIPopupTutorial* lesson = G::Popup()->popupTutorial;
    if (lesson && lesson->isActive) return G::Tutorial().currentTutorial->Name();
    if (Belt().timerUpgrading.State() == TimerState::Started) return "runs";
    auto screen = G::Popup()->Popup<UIPanelTechUpgrade>();
    return screen && screen->popup_UpgradeCompleted->IsShowing() ? "finished" : "";
}

void OpenWorkshop(PlayerGame& game) {
    game.AcceptAgreement();
    game.StartAll();
    // Completed by hand, so that the player comes to the workshop with this tutorial behind them.
    G::Tutorial().GetTutorial(TutorialHO_4)->SetCompleted(true);
    G::Player().Save().Money = 0;
    G::UI()->ChangeState(StateMenu::home);
    game.Run(3_s);
    G::Popup()->ShowTechUpgradePanel();
    ASSERT_TRUE(game.Opens("UIPanelTechUpgrade"));
}

// Does what the lesson asks for until the player is at `place`; everywhere when there is none.
void Follow(PlayerGame& game, const std::string& place) {
    auto widened = [] { return Belt().level() == 2; };
    ASSERT_TRUE(game.RunUntil([&] {
        game.Run(0.2_s);
        DeviceClock::Advance(TimeSpan::FromSeconds(0.2));
        // An empty `place` must not be compared, because Place() is empty between steps, too, and
        // the way would end there. Without a place only level 2 ends it.
        if (widened() || (!place.empty() && Place() == place)) return true;
        if (Place() == "TutorialHO_5")
            game.TapAt(*G::Popup()->Popup<UIPanelTechUpgrade>()->confirmationUpgradeButton->object);
        else if (Place() == "finished")
            game.Tap("collectTechUpgrades");
        else if (!Place().empty() && Place() != "runs")
            game.TapAt(Vector2(960, 1000));
        return false;
    })) << "at "
        << Place() << " on the way to " << place;
}

}  // namespace

// Whoever closes the game in the middle of it gets what it has promised, and no more.
TEST(UpgradeLessons, WidenTheBeltForFreeWhereverTheGameIsKilled) {
    for (const char* place :
         {"Tutorial_TechUpgrade_Introduction", "TutorialHO_5", "runs", "TutorialHO_6", "finished"}) {
        SCOPED_TRACE(place);
        std::optional<PlayerGame> game(std::in_place);
        OpenWorkshop(*game);
        Follow(*game, place);
        // Needed besides Follow, which is also content when the belt is widened too early.
        EXPECT_EQ(Place(), place);
        KilledGame killed;
        killed.Replace(game);
        OpenWorkshop(*game);
        Follow(*game, "");
        game->Run(2_s);
        EXPECT_EQ(Belt().level(), 2);
        EXPECT_EQ(G::Player().Money(), 0);
        // The gift is used up: the next upgrade is not free and takes its full 600.
        EXPECT_FALSE(Belt().isFree);
        EXPECT_EQ(Belt().upgradeTime(), 600);
        EXPECT_FALSE(G::Tutorial().isTutorialRunning());
    }
}
