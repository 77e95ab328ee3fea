// The online database: who may read and write what.

#include <algorithm>
#include <set>

#include "ApiError.h"
#include "DatabasePath.h"
#include "Limits.h"
#include "OnlineServices.h"
#include "User.h"
#include "core/records/db/LadderRows.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/services/DatabaseMessages.h"

namespace {

// The data as a device with this auth token gets it, in one request.
class OnlineDatabase : public DatabaseData {
public:
    // Made anew for each request, so `reads` and `players` count from zero. It keeps references
    // alone and must not outlive what they refer to.
    OnlineDatabase(OnlineServices& services, SavedData& saved, const DatabaseTree& seed,
                   const std::string& authToken)
        : services(services), saved(saved), seed(seed), authToken(authToken) {}

    // Load gathers a small tree under the same paths as the database, perhaps with more in it than
    // was asked for; the tree's own Read or Select then picks out the answer.
    Json Read(const std::string& path) override { return Load({.path = path}).Read(path); }
    std::vector<DatabaseEntry> Select(const DatabaseQuery& query) override {
        return Load(query).Select(query);
    }
    void Write(const std::string& path, const Json& json) override;

private:
    DatabaseTree Load(const DatabaseQuery& query);
    std::vector<SavedData::Row> Find(const DatabasePath& path, const DatabaseQuery& query) const;
    void Authorize(const DatabasePath& path, bool removes);

    OnlineServices& services;
    SavedData& saved;
    const DatabaseTree& seed;
    const std::string& authToken;
    int reads = 0;
    std::set<std::string> players;
};

// All that the query may find, but of a leaderboard no more than the limit.
DatabaseTree OnlineDatabase::Load(const DatabaseQuery& query) {
    // The tenth read still passes, the eleventh is refused.
    if (++reads > Limits::Reads) throw ApiError(APIResult::BadRequest, "too much at once");
    // "Leaderboards" alone does not count as a leaderboard, so it goes to Authorize, which refuses
    // it for want of a player.
    DatabasePath path(query.path);
    // Everybody may read the leaderboards, one at a time.
    if (!path.isLeaderboard) Authorize(path, false);
    DatabaseTree found;
    // The seed goes in first, so that what players have saved since takes the place of seed
    // entries with the same name.
    found.Put(path.kind, DatabaseTree(seed.Read(path.kind)));
    for (const SavedData::Row& row : Find(path, query))
        found.Put(path.kind + "/" + row[0], DatabaseTree(Json::Parse(row[1])));
    return found;
}

std::vector<SavedData::Row> OnlineDatabase::Find(const DatabasePath& path, const DatabaseQuery& query) const {
    const std::string ofKind = "SELECT name, json FROM saved WHERE kind = ?";
    if (!path.player.empty()) return saved.Run(ofKind + " AND name = ?", {path.kind, path.player});
    // In any other order, or none, the rows are simply cut off at the limit.
    if (query.orderBy != "Highscore")
        return saved.Run(ofKind + " LIMIT ?", {path.kind, std::to_string(Limits::Entries)});
    // A bound that is not given becomes a number beyond the range of a double, to stand for
    // infinity.
    auto limit = [](const std::optional<Json>& given, const char* none) {
        return given ? given->Write() : none;
    };
    // The limit cuts off the end of the list, so the wanted end has to come first: for the last
    // 10, the scores descend and the 10 highest are kept. Names decide between equal scores.
    std::string order = query.first ? "score, name" : "score DESC, name DESC";
    int wanted = query.first ? query.first : query.last;  // 0: all
    // A request for 5,000 gets 1,000. A negative number must not reach SQLite, where it would mean
    // no limit at all.
    int most = wanted > 0 ? std::min(wanted, Limits::Entries) : Limits::Entries;
    return saved.Run(
        ofKind + " AND score >= ? AND score <= ? ORDER BY " + order + " LIMIT ?",
        {path.kind, limit(query.startAt, "-1e999"), limit(query.endAt, "1e999"), std::to_string(most)});
}

void OnlineDatabase::Authorize(const DatabasePath& path, bool removes) {
    if (path.player.empty()) throw ApiError(APIResult::Unauthorized, "this belongs to more than one player");
    // A set, so the same player counts once however often a request names it; a third name is
    // refused. Reads of a player's own data count here as well as writes.
    players.insert(path.player);
    if (players.size() > Limits::Players) throw ApiError(APIResult::BadRequest, "too many players at once");
    // What a deleted player has left may go at any time.
    if (!removes || !saved.Read<User>("users", path.player).IsDeleted)
        services.Authorize(path.player, authToken);
}

// Only what the game writes: a score, or the player's new name beside it.
static bool IsScore(const DatabasePath& path, const Json& json) {
    if (!path.below.empty()) return path.below == "PlayerName" && json.AsText();
    // The score has to survive a round trip: a field that the record does not know is lost on the
    // way, and the two texts differ.
    LevelHighscore score;
    ReadJson(json, score);
    return WriteJson(score) == json.Write();
}

void OnlineDatabase::Write(const std::string& path, const Json& json) {
    DatabasePath parsed(path);
    // A null removes the entry. That needs no leaderboard, so players can also clear their other
    // data here, but all they can write are scores and names.
    Authorize(parsed, json.IsNull());
    if (!json.IsNull() && !(parsed.isLeaderboard && IsScore(parsed, json)))
        throw ApiError(APIResult::BadRequest, "this does not belong there");
    // A row holds all of a player's entry, so a change below it is put into what is there. For
    // Leaderboards/1010101/3/ann/PlayerName, the row of ann gets a new name and keeps its score.
    DatabaseTree entry(saved.ReadAny(parsed.kind, parsed.player));
    entry.Put(parsed.below, DatabaseTree(json));
    // Once its last value is gone, the row goes too, so that no empty entry stays on a
    // leaderboard.
    if (entry.IsEmpty())
        saved.Delete(parsed.kind, parsed.player);
    else
        saved.WriteAny(parsed.kind, parsed.player, entry.ToJson());
}

}  // namespace

std::string OnlineServices::HandleDatabase(const Json& json, const std::string& authToken) {
    DatabaseRequest request;
    ReadJson(json, request);
    // Read at the first request and then kept. As the seed exists before the file is read, a
    // missing or damaged file leaves it empty and is not tried again.
    if (!seed) {
        seed.emplace();
        TryRun(seedFile,
               [&] { *seed = DatabaseTree(Json::ParseContent(Files::Read(seedFile).value_or("null"))); });
    }
    OnlineDatabase data(*this, saved, *seed, authToken);
    return WriteJson(HandleRequest(data, request));
}
