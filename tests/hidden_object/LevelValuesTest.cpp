/*
 * Checks what HOScriptableData holds for a level once LoadData has taken a dialogue's named
 * strings, or none. The first test calls LoadData itself and loads again after each change,
 * because it reads one shared instance. The second leaves the loading to StartLevel and compares
 * mode, colours and drone lock.
 */
#include <gtest/gtest.h>

#include "hidden_object/level/HOScriptableData.h"
#include "support/LevelGame.h"

using enum ObjectColorType;

TEST(LevelValues, ComeFromUpgradesUnlessADialogueSetsThem) {
    MetaGame game;
    HOScriptableData& data = *HOScriptableData::myInstance();
    game.Upgrade(game.Get("commander-1-1-commander_extraTime"));
    data.LoadData({});
    EXPECT_EQ(data.commanderExtraTime, 10);
    EXPECT_EQ(data.droneCapacity, 2);
    EXPECT_TRUE(data.enableBackend);

    // A value the dialogue doesn't name still comes from the upgrades, so commanderExtraTime stays
    // 10. The key conveyorBeltObjectTimeWindow ends up in timeWindowExtraTime.
    data.LoadData(InitValues{{"droneCapacity", "7"}, {"conveyorBeltObjectTimeWindow", "1.5"}});
    EXPECT_EQ(data.commanderExtraTime, 10);
    EXPECT_EQ(data.droneCapacity, 7);
    EXPECT_EQ(data.timeWindowExtraTime, 1.5f);
    EXPECT_FALSE(data.enableBackend);

    game.GoTo(3);  // has neither commander nor drone
    data.LoadData({});
    EXPECT_EQ(data.commanderExtraTime, 0);
    EXPECT_EQ(data.droneAmount, 1);
    EXPECT_GT(data.droneCapacity, 0);
}

TEST(LevelValues, ConditionsDecideModeAndColors) {
    struct Case {
        InitValues values;
        GameMode mode;
        std::vector<ObjectColorType> colors;
    };
    const Case cases[] = {
        {{{"DronesLocked", "1"}}, GameMode::HODefault, {Cyan}},
        {{{"droneAmount", "0"}}, GameMode::DroneChallenge, {Cyan}},
        {{{"droneAmount", "2"}}, GameMode::DroneChallenge, {Cyan, Yellow}},
        {{{"DronesLocked", "1"}, {"GameMode", "SeekAndDestroy"}},
         GameMode::SeekAndDestroy,
         {Cyan, Yellow, Magenta}},
    };
    for (const Case& c : cases) {
        LevelGame game;
        game.StartLevel({}, c.values);
        const HOScriptableData& data = *HOScriptableData::myInstance();
        EXPECT_EQ(data.gameMode, c.mode) << int(c.mode);
        EXPECT_EQ(data.availableColorList, c.colors) << int(c.mode);
        // The last case passes DronesLocked as 1 too, yet under SeekAndDestroy the flag must be
        // false.
        EXPECT_EQ(data.dronesLocked, c.mode == GameMode::HODefault) << int(c.mode);
        EXPECT_EQ(game.Level().DronesLocked(), data.dronesLocked) << "somebody takes what is found";
    }
}
