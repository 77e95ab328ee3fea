/*
 * Uses booster buttons in a running level and checks their effect and what they cost: frozen time,
 * things put away at once, a lit belt. The fixture's Make sets the stock and builds a button under
 * the level's object; a tap or UseBooster then lowers the amount if the use has an effect. The
 * freeze acts on the global Time::Scale, so several tests follow that value through pauses, a
 * tutorial and the end of a level.
 */
#include "hidden_object/level/units/ButtonBooster.h"

#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "platform/base/Time.h"
#include "support/LevelGame.h"
#include "support/RunningTutorial.h"

namespace {

struct ButtonBoosterTest : testing::Test {
    LevelGame game;

    ButtonBooster& Make(BoosterType type, int amount) {
        // The amount is set before the button exists, so that the button starts with the right
        // stock.
        G::BoosterManager().GetBooster(type)->SetAmount(amount);
        return *game.Make(R"({ "Image": {}, "ButtonBooster": { "type": ")" + EnumName(type) + R"(" },
            "size": [100, 100], "children": [
            { "name": "buttonText", "Text": "" }, { "name": "boosterAmountText", "Text": "" },
            { "name": "infinityIcon" }, { "name": "buttonIcon", "Image": { "tapTarget": false } }] })",
                          game.Level().object)
                    ->GetComponent<ButtonBooster>();
    }
};

}  // namespace

// The story would stand still for ever.
TEST_F(ButtonBoosterTest, TimeGoesOnWhereverTheFreezeIsLeft) {
    const std::pair<const char*, std::function<void(ButtonBooster&)>> ways[] = {
        {"it runs out", [&](ButtonBooster&) { game.Run(8_s); }},
        {"the level waits meanwhile",
         [&](ButtonBooster&) {
             game.Level().PauseGame();
             game.Run(8_s);
         }},
        {"the level goes", [&](ButtonBooster&) { game.Level().object->Destroy(); }},
        {"the level is over", [&](ButtonBooster&) { game.Level().GameOver(); }},
    };
    // Each way gets a new level, since some of them end or destroy it. Where the freeze is left to
    // run out, it must be over 9 s after the tap: 1 s here and 8 s in the way itself.
    for (const auto& [way, leave] : ways) {
        game.StartLevel();
        ButtonBooster& button = Make(BoosterType::timeFreeze, 1);
        game.TapAt(*button.object);
        game.Run(1_s);
        EXPECT_LT(Time::Scale(), 0.01) << way;
        EXPECT_EQ(button.boosterData->amount(), 0);
        leave(button);
        EXPECT_EQ(Time::Scale(), 1) << way;
    }
}

TEST_F(ButtonBoosterTest, TimeStaysFrozenWhenThePlayerIsBackAtOnce) {
    game.StartLevel();
    game.TapAt(*Make(BoosterType::timeFreeze, 1).object);
    game.Run(1_s);
    // The pair of calls must leave the running freeze alone. The scale is read half a second
    // later, when an end caused by the pause would show.
    G::CommanderManager().PauseEngine();
    G::CommanderManager().StartEngine();  // within one frame, as all engines do
    game.Run(0.5_s);
    EXPECT_LT(Time::Scale(), 0.01);
}

TEST_F(ButtonBoosterTest, ShowsWhatIsFoundWhileTimeIsFrozen) {
    game.StartLevel({{"GameMode", "SeekAndDestroy"}, {"ObjectsSelected", "6"}});
    game.Run(4_s);
    Make(BoosterType::timeFreeze, 1).UseBooster();
    game.Run(0.5_s);
    Ref<HiddenObject> thing = game.Level().GetAllHiddenObjects()[0];
    // The thing is almost at full stealth before the tap. Its strength must reach 0 within one
    // second of the game although Time::Scale stays below 0.01, so the fade cannot depend on
    // scaled time.
    EXPECT_GT(thing->GetCurrentStealthStrength(), 0.9f);
    game.TapAt(*thing->object);
    game.Run(1_s);
    EXPECT_LT(Time::Scale(), 0.01);
    EXPECT_EQ(thing->GetCurrentStealthStrength(), 0);
}

TEST_F(ButtonBoosterTest, PutsThreeThingsAwayAtOnceAndCountsEachOnce) {
    struct Case {
        const char* setting;
        int inWarehouse;
    };
    // Under both settings the things count as selected and as of the correct colour; with the
    // warehouse locked none counts as stored.
    for (const Case& c : {Case{"PersistentConveyorbelt", 3}, Case{"WarehouseLocked", 0}}) {
        game.StartLevel({{"ObjectsSelected", "6"},
                         {"ObjectsCorrectColor", "6"},
                         {"ObjectsInWarehouse", "6"},
                         {c.setting, "1"}});
        // Six things and three per use leave 3, then 0. The belt has room for 5 but holds 3 after
        // the first use, because no more are left.
        ConveyorBelt::myInstance()->capacity = 5;
        ConveyorBelt::myInstance()->PopulateBelt();
        ButtonBooster& button = Make(BoosterType::instantProcessing, 2);
        button.UseBooster();
        EXPECT_EQ(game.Level()._numberObjectRemaining, 3) << c.setting;
        EXPECT_EQ(game.Counted(ConditionType::ObjectsSelected), 3);
        EXPECT_EQ(game.Counted(ConditionType::ObjectsCorrectColor), 3);
        EXPECT_EQ(game.Counted(ConditionType::ObjectsInWarehouse), c.inWarehouse);
        EXPECT_EQ(ConveyorBelt::myInstance()->conveyorbeltItems.size(), 3u);
        button.UseBooster();
        EXPECT_EQ(game.Level()._numberObjectRemaining, 0);
        EXPECT_EQ(button.boosterData->amount(), 0);
    }
}

TEST_F(ButtonBoosterTest, LightsUpTheWholeBelt) {
    game.StartLevel();
    ConveyorBelt& belt = *ConveyorBelt::myInstance();
    belt.capacity = 5;
    belt.PopulateBelt();
    ButtonBooster& spectacles = Make(BoosterType::hintSuperGoggle, 2);
    for (int use = 0; use < 2; ++use) {
        game.TapAt(*spectacles.object);
        // The first tap takes the stock from 2 to 1. The second comes while the belt is still lit
        // and must leave that 1.
        for (const auto& item : belt.conveyorbeltItems) EXPECT_TRUE(item->hiddenObject->isHinting);
        EXPECT_EQ(spectacles.boosterData->amount(), 1) << "a second one would show nothing new";
        game.Run(1_s);
    }
}

TEST_F(ButtonBoosterTest, FreezesTimeOnlyAfterATutorial) {
    game.StartLevel();
    std::optional<RunningTutorial> tutorial(std::in_place);
    Make(BoosterType::timeFreeze, 1).UseBooster();
    // A freeze that began at its use would be over after these 9 s, as the first test shows. Here
    // it has to begin when the tutorial ends.
    game.Run(9_s);
    EXPECT_EQ(Time::Scale(), 1);
    tutorial.reset();
    game.Run(5_s);
    EXPECT_LT(Time::Scale(), 0.01) << "none of it is lost";
}

TEST_F(ButtonBoosterTest, SpendsNothingInVain) {
    game.StartLevel({{"GameMode", "SeekAndDestroy"}, {"ObjectsSelected", "6"}});
    game.Run(3_s);
    ButtonBooster& ghost = Make(BoosterType::instantProcessing, 1);
    game.TapAt(*game.Level().GetAllHiddenObjects()[0]->object);
    game.Run(0.2_s);  // it rides over the belt to the warehouse
    ghost.UseBooster();
    EXPECT_EQ(ghost.boosterData->amount(), 1);
    EXPECT_FALSE(ConveyorBelt::myInstance()->UseHint(nullptr)) << "it is found already";
    game.Run(10_s);
    // Six less the one tapped: neither the booster nor the hint made it count a second time.
    EXPECT_EQ(game.Level()._numberObjectRemaining, 5);

    game.Level().PauseGame();
    // In a paused level a use must leave the stock as it is.
    ButtonBooster& clock = Make(BoosterType::timeFreeze, 1);
    clock.UseBooster();
    EXPECT_EQ(clock.boosterData->amount(), 1);
}
