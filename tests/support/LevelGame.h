#pragma once

#include "core/records/db/LadderRows.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "support/MetaGame.h"

// A hidden-object level with all its units and a picture of thirteen plain things, from Apple to Lamp. Teacup
// stands there three times, Candle and Key twice; only one of each is used.
//
//     LevelGame game;
//     game.StartLevel({{"ObjectsSelected", "5"}, {"DronesLocked", "1"}});
//     game.Find(2);
//     EXPECT_EQ(game.Level()._numberObjectRemaining, 4);
class LevelGame : public MetaGame {
public:
    using Conditions = std::vector<std::pair<std::string, std::string>>;  // a ConditionType and its value

    // Prepares the level: the picture is there, and nothing goes on yet.
    void LoadLevel(const Conditions& conditions = {}, std::optional<InitValues> initValues = {});
    // Also presses start and waits for GO, so that the belt is full.
    void StartLevel(const Conditions& conditions = {}, std::optional<InitValues> initValues = {});
    void BeginLevel();  // this second half alone

    GameHiddenObject& Level() const { return *G::GameHiddenObject(); }
    // The one of this name that is in play.
    HiddenObject& Thing(const std::string& name) const;
    using MetaGame::Find;
    void Find(int count);  // taps what the belt shows, the first thing first
    HiddenObject& OnBelt(int place) const;
    int Counted(ConditionType type) const;                   // for this condition of the level
    void SetConditions(const Conditions& conditions) const;  // those of the row, when it is loaded next

    // Change it before the level is loaded. Without conditions 6 things are to be found in 60 seconds.
    LevelMenuChallengeDB row{.ChapterId = 1,
                             .Level = 1,
                             .CoreEngineName = "GameHiddenObject",
                             .CoreEngineParameters = "test-picture",
                             .MainConditionType = "ObjectsSelected",
                             .NumberObjectsAvailable = 6,
                             .NumberObjectsShown = 6,
                             .TimeLimitSeconds = 60};
};
