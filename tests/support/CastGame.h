#pragma once

#include "characters/CharacterManager.h"
#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "characters/VotingManager.h"
#include "core/engine/GameEngine.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"
#include "support/PlayerGame.h"

// A player's game with the cast and what is collected of it.
class CastGame : public PlayerGame {
public:
    CastGame() {
        Start();
        BaseEngine* engines[] = {&G::Story(),     &G::Episode(),   &G::Chapter(), &G::Voting(),
                                 &G::Inventory(), &G::Character(), &G::Trophy()};
        for (BaseEngine* engine : engines) G::Engine()->AddSubEngine(*engine);
        for (BaseEngine* engine : engines) engine->PreInit();
        for (BaseEngine* engine : engines) engine->InitializeEngine();
        for (BaseEngine* engine : engines) engine->StartEngine();
    }
};

// Lets an engine take in what a test has changed in the database or the save.
inline void Rebuild(BaseEngine& engine) {
    engine.ResetEngine();
    engine.InitializeEngine();
}
