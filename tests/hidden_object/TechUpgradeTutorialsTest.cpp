/*
 * Plays the tutorials that give away a first tech upgrade, from the opened workshop to an ability
 * at level 2, in a whole game without money. OpenWorkshop brings a game to the panel, Follow asks
 * ShownStep where the player is and taps what that step needs, and ExpectTaught checks what
 * remains in the end. An UpgradeTutorial names the chapter, the ability and the invitations for
 * all of them. They read the managers of the running game, so a PlayerGame has to be alive
 * whenever they are called.
 */
#include <gtest/gtest.h>

#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "platform/text/DeviceClock.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"
#include "support/SwitchOnTutorials.h"

using enum TutorialType;

namespace {

// OpenWorkshop marks `invitation` and `declined` as completed beforehand, so that the player
// arrives behind them.
struct UpgradeTutorial {
    int chapter;
    TutorialType invitation;
    std::string ability;
    TutorialType declined = None;  // another one

    // Searches anew at each call, by type and chapter together. It throws when there is no match,
    // so that callers can use the reference without a check.
    Ability& Taught() const {
        for (const auto& ability : G::AbilityManager().GetAllAbilities())
            if (ability->abilityType() == this->ability && ability->IsInChapter(chapter)) return *ability;
        // Outside the loop `ability` is the member again, the name that was looked for.
        throw std::runtime_error("no " + ability);
    }
};
const UpgradeTutorial belt = {1010101, TutorialHO_4, "conveyorBelt_capacity"};

UIPanelTechUpgrade& Workshop() {
    return *G::Popup()->Popup<UIPanelTechUpgrade>();
}

// Without any money.
void OpenWorkshop(PlayerGame& game, const UpgradeTutorial& tutorial) {
    // Comes before the start, which would otherwise stop at the agreement.
    game.AcceptAgreement();
    game.StartAll();
    SwitchOnTutorials("TutorialHO_6");
    SwitchOnTutorials("Tutorial_TechUpgrade_");
    for (TutorialType invitation : {tutorial.invitation, tutorial.declined})
        if (Tutorial* known = G::Tutorial().GetTutorial(invitation)) known->SetCompleted(true);
    // With nothing to spend, a level gained later cannot have been paid for, and ExpectTaught can
    // demand exactly 0.
    G::Player().Save().Money = 0;
    G::UI()->ChangeState(StateMenu::home);
    game.Run(3_s);
    G::Chapter().SetCurrentChapter(G::Chapter().GetChapter(tutorial.chapter));
    G::Popup()->ShowTechUpgradePanel();
    ASSERT_TRUE(game.Opens("UIPanelTechUpgrade"));
}

// What the player sees of the tutorial.
std::string ShownStep(const UpgradeTutorial& tutorial) {
    // The order decides when several things hold at once: an open tutorial text comes before the
    // popup of the finished upgrade, and that before the running timer. An empty string means that
    // the player is between steps. The panel must exist by the second check, as Workshop() is
    // dereferenced.
    const UIPopupTutorial* text = G::Popup()->popupTutorial;
    if (text && text->isActive) return G::Tutorial().currentTutorial->Name();
    if (Workshop().popup_UpgradeCompleted->IsShowing()) return "finished";
    return tutorial.Taught().timerUpgrading.State() == TimerState::Started ? "runs" : "";
}

// Does what it asks for, until the player is at the step `last` or has the upgrade.
void Follow(PlayerGame& game, const UpgradeTutorial& tutorial, const std::string& last = "nowhere") {
    auto step = [&] {
        // The game and the device's clock move on by the same 0.2 s in each round.
        game.Run(0.2_s);
        DeviceClock::Advance(TimeSpan::FromSeconds(0.2));
        std::string present = ShownStep(tutorial);
        // Checked before anything is tapped, so the step `last` is found untouched. The default
        // "nowhere" matches no step, and then only level 2 ends the way.
        if (present == last || tutorial.Taught().level() == 2) return true;
        // An active confirmation button is tapped whatever the step is called. While the upgrade
        // runs nothing is touched, and what remains, the empty string included, gets a tap low on
        // the screen to move the text on.
        if (present == "finished")
            game.Tap("collectTechUpgrades");
        else if (Workshop().confirmationUpgradeButton->object->IsActive())
            game.TapAt(*Workshop().confirmationUpgradeButton->object);
        else if (present != "runs")
            game.TapAt(Vector2{960, 1000});
        return false;
    };
    ASSERT_TRUE(game.RunUntil(step)) << "at " << ShownStep(tutorial) << " on the way to " << last;
}

void ExpectTaught(PlayerGame& game, const UpgradeTutorial& tutorial) {
    // Two more seconds give a tutorial or a second gift that should not come the time to show
    // itself.
    game.Run(2_s);
    const Ability& ability = tutorial.Taught();
    EXPECT_EQ(ability.level(), 2);
    EXPECT_EQ(G::Player().Money(), 0);
    EXPECT_FALSE(ability.isFree) << "the next one";
    EXPECT_EQ(ability.upgradeTime(), ability.NextLevel()->UpgradeTime);
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());
}

}  // namespace

// Whoever closes the game in the middle of one gets what it has promised, and no more.
TEST(TechUpgradeTutorials, GiveTheFirstUpgradeWhereverTheGameIsKilled) {
    for (const char* step :
         {"Tutorial_TechUpgrade_Introduction", "TutorialHO_5", "runs", "TutorialHO_6", "finished"}) {
        SCOPED_TRACE(step);
        // An optional, so that the killed game can be replaced by its successor in the same
        // variable.
        std::optional<PlayerGame> game(std::in_place);
        OpenWorkshop(*game, belt);
        Follow(*game, belt, step);
        // Follow also stops at level 2, so its success alone does not prove that the step was met.
        EXPECT_EQ(ShownStep(belt), step);
        KilledGame killed;
        killed.Replace(game);
        OpenWorkshop(*game, belt);
        Follow(*game, belt);
        ExpectTaught(*game, belt);
    }
}

TEST(TechUpgradeTutorials, ComeWithTheirChapters) {
    const UpgradeTutorial tutorials[] = {
        {1010102, Tutorial_HO_Result_DronesUpgrade, "drone_droneInUse"},
        {1010103, Tutorial_HO_Result_AbilitiesUpgrade, "commander_extraTime",
         Tutorial_HO_Result_DronesUpgrade},  // the tutorial on birds belongs to the chapter before
    };
    // A new game for each, so that nothing done in one chapter helps in the next.
    for (const UpgradeTutorial& tutorial : tutorials) {
        SCOPED_TRACE(tutorial.ability);
        PlayerGame game;
        OpenWorkshop(game, tutorial);
        Follow(game, tutorial);
        ExpectTaught(game, tutorial);
    }
}

TEST(TechUpgradeTutorials, LeaveTheLastWordToTheUpgrade) {
    PlayerGame game;
    OpenWorkshop(game, belt);
    Follow(game, belt, "finished");
    EXPECT_EQ(ShownStep(belt), "finished");
    Follow(game, belt);
    ExpectTaught(game, belt);
    EXPECT_TRUE(G::Tutorial().GetTutorial(TutorialHO_6)->Completed()) << "or it would begin again";
}

TEST(TechUpgradeTutorials, WaitWhileTheWorkshopCloses) {
    PlayerGame game;
    // The belt's invitation is left open here, which holds its tutorial back until the other
    // upgrade is done. The ability may stay empty because OpenWorkshop never looks it up.
    OpenWorkshop(game, {1010101, None});
    Ability& other = UpgradeTutorial{1010101, None, "warehouse_capacity"}.Taught();
    // There is no money, so the purchase succeeds only as a gift.
    other.isFree = true;
    ASSERT_EQ(other.BuyUpgrade(), PurchaseState::success);
    // One day is enough for the upgrade to end, and the panel then has something to collect.
    DeviceClock::Advance(TimeSpan::FromDays(1));
    G::Tutorial().GetTutorial(belt.invitation)->SetCompleted(true);
    Workshop().Show();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("collectTechUpgrades"); }));
    game.Run(0.5_s);
    // Closing begins before the tap, so the upgrade is collected from a panel that is already on
    // its way out.
    Workshop().OnClickClose();
    game.Tap("collectTechUpgrades");  // which the tutorial has waited for
    game.Run(2_s);
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());

    G::Popup()->ShowTechUpgradePanel();
    ASSERT_TRUE(game.Opens("UIPanelTechUpgrade"));
    Follow(game, belt);
    ExpectTaught(game, belt);
}

TEST(TechUpgradeTutorials, KeepTheWorkshopOpenBetweenTheirSteps) {
    PlayerGame game;
    OpenWorkshop(game, belt);
    Follow(game, belt, "Tutorial_TechUpgrade_Introduction");
    while (G::Tutorial().isTutorialRunning()) game.TapAt(Vector2{960, 1000});
    // No tutorial is running at this moment that could hold the key back from the panel.
    game.Key("Escape");
    game.Run(3_s);
    EXPECT_TRUE(game.IsShown("UIPanelTechUpgrade")) << "the next step points at its button";
    Follow(game, belt);
    ExpectTaught(game, belt);
}
