#pragma once

#include <optional>

#include "platform/data/Folders.h"
#include "platform/data/Preferences.h"
#include "platform/data/PreferencesFile.h"

// What a game has on the disk at a moment, for another one that starts as if the first had been killed then.
//
//     std::optional<PlayerGame> game(std::in_place);
//     game->Start();
//     ...
//     KilledGame killed;
//     killed.Replace(game);
//     game->Start();
class KilledGame {
public:
    KilledGame() {
        Preferences::FlushAndWait();
        left = File().Load();
    }
    // Ends `game` and leaves the other one in its place, which is still to be started.
    template <class Game, class... Options>
    void Replace(std::optional<Game>& game, Options... options) const {
        game.reset();
        game.emplace(options...);
        File().Write(left);
    }

private:
    static PreferencesFile File() { return PreferencesFile(Folders::Persistent() + "/preferences.db"); }

    PreferenceValues left;
};
