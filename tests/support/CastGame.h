#pragma once

#include "characters/CharacterManager.h"
#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "characters/VotingManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"
#include "support/PlayerGame.h"

// A player's game with the cast and what is collected of it. Nobody else has voted or rated yet.
class CastGame : public PlayerGame {
public:
    explicit CastGame(Options options = Options()) : PlayerGame(std::move(options)) {
        server.saved = SavedData((folder / "server").string());
        AddEngines({&G::Story(), &G::Episode(), &G::Chapter(), &G::Voting(), &G::Inventory(), &G::Character(),
                    &G::Trophy()});
        Start();
    }
};
