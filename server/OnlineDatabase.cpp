// The online database: its paths, and who may read and write them.

#include <algorithm>
#include <set>

#include "ApiError.h"
#include "Limits.h"
#include "OnlineServices.h"
#include "User.h"
#include "core/records/db/LadderRows.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/services/DatabaseMessages.h"

namespace {

const std::string database = "database", leaderboards = "Leaderboards";

// A path, split into its names. One of them is the player to whom all below belongs:
//
//     OnlineUserData/Users/ID          CloudSave/Users/ID
//     Leaderboards/1010101_total/ID    Leaderboards/1010101/3/ID
struct DatabasePath {
    explicit DatabasePath(const std::string& path) {
        for (size_t start = 0; start < path.size();) {
            size_t end = std::min(path.find('/', start), path.size());
            if (end > start) names.push_back(path.substr(start, end - start));
            start = end + 1;
        }
        isOnLeaderboard = !names.empty() && names[0] == leaderboards;
        player = isOnLeaderboard && names.size() > 1 && !names[1].ends_with("_total") ? 3 : 2;
    }
    const std::string& Player() const {
        if (names.size() > player) return names[player];
        throw ApiError(APIResult::Unauthorized, "this belongs to more than one player");
    }
    // What is saved together: each leaderboard by itself, as everybody waits while a score is written.
    std::string Part() const {
        std::string part = names[0];
        for (size_t i = 1; isOnLeaderboard && i < player; ++i) part += "/" + names[i];
        return part;
    }
    bool HasSeveralBoards() const { return isOnLeaderboard && names.size() < player; }
    // Only what the game writes: a score, or the player's new name beside it.
    bool Accepts(const Json& json) const {
        if (names.size() == player + 2)
            return isOnLeaderboard && names.back() == "PlayerName" && json.AsText();
        LevelHighscore entry;
        ReadJson(json, entry);
        return isOnLeaderboard && names.size() == player + 1 && WriteJson(entry) == json.Write();
    }

    std::vector<std::string> names;
    bool isOnLeaderboard;
    size_t player;
};

// The paths of all leaderboards.
std::vector<std::string> ListBoards(const DatabaseTree& tree) {
    std::vector<std::string> boards;
    for (const DatabaseEntry& chapter : tree.Select({.path = leaderboards})) {
        std::string path = leaderboards + "/" + chapter.key;
        if (path.ends_with("_total"))
            boards.push_back(path);
        else
            for (const DatabaseEntry& level : tree.Select({.path = path}))
                boards.push_back(path + "/" + level.key);
    }
    return boards;
}

// Older servers kept several leaderboards in a file. It stays until there is room for the new ones.
void Divide(const std::string& part, const DatabaseTree& tree, SavedFiles& saved) {
    for (const std::string& board : ListBoards(tree))
        if (board.starts_with(part + "/")) saved.WriteAny(database, board, tree.Read(board));
    saved.Delete(database, part);
}

}  // namespace

std::string OnlineServices::HandleDatabase(const Json& text, const std::string& authToken) {
    DatabaseRequest request;
    ReadJson(text, request);
    int read = 0;
    std::set<std::string> players, changed;
    auto check = [&](const std::string& path, const Json* written) {
        DatabasePath parsed(path);
        if (!written && ++read > Limits::Reads) throw ApiError(APIResult::BadRequest, "too much at once");
        // Everybody may read the leaderboards, one at a time.
        if (!written && parsed.isOnLeaderboard && parsed.names.size() >= parsed.player) return;

        const std::string& player = parsed.Player();
        players.insert(player);
        if (players.size() > Limits::Players)
            throw ApiError(APIResult::BadRequest, "too many players at once");
        bool removes = written && written->IsNull();
        // What a deleted player has left may go at any time.
        if (!removes || !saved.Read<User>("users", player).IsDeleted) Authorize(player, authToken);
        if (!written || (removes && Tree().Read(path).IsNull())) return;
        if (!removes && !parsed.Accepts(*written))
            throw ApiError(APIResult::BadRequest, "this does not belong there");
        changed.insert(parsed.Part());
    };
    DatabaseResponse response = HandleRequest(Tree(), request, check);
    for (const std::string& part : changed) Save(part);
    return WriteJson(response);
}

void OnlineServices::Write(const std::string& path, const Json& json) {
    Tree().Put(path, DatabaseTree(json));
    Save(DatabasePath(path).Part());
}

// The game removes them as well, but its request may be lost.
void OnlineServices::RemoveScores(const std::string& userId) {
    for (const std::string& board : ListBoards(Tree()))
        if (!Tree().Read(board + "/" + userId).IsNull()) Write(board + "/" + userId, {});
}

DatabaseTree& OnlineServices::Tree() {
    if (tree) return *tree;
    tree.emplace();
    TryRun(seedFile,
           [&] { *tree = DatabaseTree(Json::ParseContent(Files::Read(seedFile).value_or("null"))); });
    std::vector<std::string> parts = saved.Names(database), toDivide;
    std::ranges::sort(parts);  // the whole before its parts, which are newer
    for (const std::string& part : parts) {
        Json json = saved.ReadAny(database, part);
        if (json.IsNull()) continue;
        tree->Put(part, DatabaseTree(json));
        if (DatabasePath(part).HasSeveralBoards()) toDivide.push_back(part);
    }
    for (const std::string& part : toDivide)
        TryRun("dividing the leaderboards", [&] { Divide(part, *tree, saved); });
    return *tree;
}

// When the disk is full, nothing was written: the request fails, and the game retries.
void OnlineServices::Save(const std::string& part) {
    try {
        Json json = tree->Read(part);
        // Null would bring back the seed data.
        saved.WriteAny(database, part, json.IsNull() ? Json(Json::Members()) : json);
    } catch (...) {
        tree.reset();
        throw;
    }
}
