#pragma once

#include <sstream>
#include <string>

// A path in the online database. The player to whom an entry belongs splits it into the kind and the name of
// a record, and what lies below:
//
//     OnlineUserData/Users | ID        Leaderboards/1010101_total | ID
//     CloudSave/Users | ID             Leaderboards/1010101/3 | ID | PlayerName
struct DatabasePath {
    explicit DatabasePath(const std::string& path) {
        size_t depth = 0, levels = 2;
        std::istringstream names(path);
        for (std::string name; std::getline(names, name, '/');) {
            if (name.empty()) continue;
            std::string& part = depth < levels ? kind : depth == levels ? player : below;
            part += (part.empty() ? "" : "/") + name;
            if (++depth == 2 && kind.starts_with(leaderboards) && !name.ends_with("_total")) levels = 3;
        }
        isLeaderboard = kind.starts_with(leaderboards) && depth >= levels;
    }

    std::string kind, player, below;
    bool isLeaderboard = false;  // one of them, or something on it

private:
    static constexpr std::string_view leaderboards = "Leaderboards/";
};
