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

using enum TutorialType;

namespace {

struct Lesson {
    int chapter;
    TutorialType invitation;
    std::string ability;
    TutorialType declined = None;  // another one

    Ability& Taught() const {
        for (const auto& ability : G::AbilityManager().GetAllAbilities())
            if (ability->abilityType() == this->ability && ability->IsInChapter(chapter)) return *ability;
        throw std::runtime_error("no " + ability);
    }
};
const Lesson belt = {1010101, TutorialHO_4, "conveyorBelt_capacity"};

UIPanelTechUpgrade& Workshop() {
    return *G::Popup()->Popup<UIPanelTechUpgrade>();
}

// Without any money.
void OpenWorkshop(PlayerGame& game, const Lesson& lesson) {
    game.AcceptAgreement();
    game.StartAll();
    for (TutorialType invitation : {lesson.invitation, lesson.declined})
        if (Tutorial* known = G::Tutorial().GetTutorial(invitation)) known->SetCompleted(true);
    G::Player().Save().Money = 0;
    G::UI()->ChangeState(StateMenu::home);
    game.Run(3_s);
    G::Chapter().SetCurrentChapter(G::Chapter().GetChapter(lesson.chapter));
    G::Popup()->ShowTechUpgradePanel();
    ASSERT_TRUE(game.Opens("UIPanelTechUpgrade"));
}

// What the player sees of the lesson.
std::string Place(const Lesson& lesson) {
    const UIPopupTutorial* text = G::Popup()->popupTutorial;
    if (text && text->isActive) return G::Tutorial().currentTutorial->Name();
    if (Workshop().popup_UpgradeCompleted->IsShowing()) return "finished";
    return lesson.Taught().timerUpgrading.State() == TimerState::Started ? "runs" : "";
}

// Does what it asks for, until the player is at `place` or has the upgrade.
void Follow(PlayerGame& game, const Lesson& lesson, const std::string& place = "nowhere") {
    auto step = [&] {
        game.Run(0.2_s);
        DeviceClock::Advance(TimeSpan::FromSeconds(0.2));
        std::string present = Place(lesson);
        if (present == place || lesson.Taught().level() == 2) return true;
        if (present == "finished")
            game.Tap("collectTechUpgrades");
        else if (Workshop().confirmationUpgradeButton->object->IsActive())
            game.TapAt(*Workshop().confirmationUpgradeButton->object);
        else if (present != "runs")
            game.TapAt(Vector2{960, 1000});
        return false;
    };
    ASSERT_TRUE(game.RunUntil(step)) << "at " << Place(lesson) << " on the way to " << place;
}

void ExpectTaught(PlayerGame& game, const Lesson& lesson) {
    game.Run(2_s);
    const Ability& ability = lesson.Taught();
    EXPECT_EQ(ability.level(), 2);
    EXPECT_EQ(G::Player().Money(), 0);
    EXPECT_FALSE(ability.isFree) << "the next one";
    EXPECT_EQ(ability.upgradeTime(), ability.NextLevel()->UpgradeTime);
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());
}

}  // namespace

// Whoever closes the game in the middle of one gets what it has promised, and no more.
TEST(UpgradeLessons, GiveTheFirstUpgradeWhereverTheGameIsKilled) {
    for (const char* place :
         {"Tutorial_TechUpgrade_Introduction", "TutorialHO_5", "runs", "TutorialHO_6", "finished"}) {
        SCOPED_TRACE(place);
        std::optional<PlayerGame> game(std::in_place);
        OpenWorkshop(*game, belt);
        Follow(*game, belt, place);
        EXPECT_EQ(Place(belt), place);
        KilledGame killed;
        killed.Replace(game);
        OpenWorkshop(*game, belt);
        Follow(*game, belt);
        ExpectTaught(*game, belt);
    }
}

TEST(UpgradeLessons, ComeWithTheirChapters) {
    const Lesson lessons[] = {
        {1010102, Tutorial_HO_Result_DronesUpgrade, "drone_droneInUse"},
        {1010103, Tutorial_HO_Result_AbilitiesUpgrade, "commander_extraTime",
         Tutorial_HO_Result_DronesUpgrade},  // the lesson on birds belongs to the chapter before
    };
    for (const Lesson& lesson : lessons) {
        SCOPED_TRACE(lesson.ability);
        PlayerGame game;
        OpenWorkshop(game, lesson);
        Follow(game, lesson);
        ExpectTaught(game, lesson);
    }
}

TEST(UpgradeLessons, LeaveTheLastWordToTheUpgrade) {
    PlayerGame game;
    OpenWorkshop(game, belt);
    Follow(game, belt, "finished");
    EXPECT_EQ(Place(belt), "finished");
    Follow(game, belt);
    ExpectTaught(game, belt);
    EXPECT_TRUE(G::Tutorial().GetTutorial(TutorialHO_6)->Completed()) << "or it would begin again";
}

TEST(UpgradeLessons, WaitWhileTheWorkshopCloses) {
    PlayerGame game;
    OpenWorkshop(game, {1010101, None});
    Ability& other = Lesson{1010101, None, "warehouse_capacity"}.Taught();
    other.isFree = true;
    ASSERT_EQ(other.BuyUpgrade(), PurchaseState::success);
    DeviceClock::Advance(TimeSpan::FromDays(1));
    G::Tutorial().GetTutorial(belt.invitation)->SetCompleted(true);
    Workshop().Show();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("collectTechUpgrades"); }));
    game.Run(0.5_s);
    game.Key("Escape");
    game.Tap("collectTechUpgrades");  // which the lesson has waited for
    game.Run(2_s);
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());

    G::Popup()->ShowTechUpgradePanel();
    ASSERT_TRUE(game.Opens("UIPanelTechUpgrade"));
    Follow(game, belt);
    ExpectTaught(game, belt);
}

TEST(UpgradeLessons, KeepTheWorkshopOpenBetweenTheirSteps) {
    PlayerGame game;
    OpenWorkshop(game, belt);
    Follow(game, belt, "Tutorial_TechUpgrade_Introduction");
    while (G::Tutorial().isTutorialRunning()) game.TapAt(Vector2{960, 1000});
    game.Key("Escape");
    game.Run(3_s);
    EXPECT_TRUE(game.IsShown("UIPanelTechUpgrade")) << "the next step points at its button";
    Follow(game, belt);
    ExpectTaught(game, belt);
}
