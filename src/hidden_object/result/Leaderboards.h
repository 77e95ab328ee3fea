#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/records/db/LadderRows.h"
#include "platform/base/Callback.h"
#include "platform/services/DatabaseService.h"

// The leaderboards that all players share: one for each level of a chapter, and one for the chapter, which
// has each player's best level. One entry a player, by the player's ID.
struct Leaderboards {
    static DatabaseService& Database();
    static std::string PathOf(int chapterId, int level);  // level 0: the chapter's leaderboard

    // The paths of all leaderboards that may have an entry of the player.
    static void AddPaths(std::vector<std::string>& paths);

    static LevelHighscore OwnEntry(int score);

    // Writes the player's own entry, on the chapter's leaderboard as well if it is the best there. `done` is
    // called with the response for the level's, also after an error. Nothing is written for somebody without
    // a usable ID.
    static void Save(int chapterId, int level, int score, Callback<> done = {});

    // An entry as the database has it; none when it cannot be parsed. The player's own gets the present name,
    // in the database as well.
    static std::optional<LevelHighscore> Read(const std::string& board, const DatabaseEntry& entry);
};
