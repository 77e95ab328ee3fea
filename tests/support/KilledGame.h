#pragma once

#include "platform/data/Folders.h"
#include "platform/data/Preferences.h"
#include "platform/data/PreferencesFile.h"

// What a game has on the disk at a moment, for another one that starts as if the first had been killed then.
//
//     std::optional<PlayerGame> game(std::in_place);
//     game->Start();
//     ...
//     KilledGame killed;
//     game.reset(), game.emplace();
//     killed.PutBack();
//     game->Start();
class KilledGame {
public:
    KilledGame() {
        Preferences::FlushAndWait();
        left = File().Load();
    }
    void PutBack() const { File().Write(left); }

private:
    static PreferencesFile File() { return PreferencesFile(Folders::Persistent() + "/preferences.db"); }

    PreferenceValues left;
};
