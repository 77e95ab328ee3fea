// Until there was a database, each thing was a file: saved/users/ann.json. They are all taken over or none,
// and stay beside the database.

#include <algorithm>
#include <filesystem>

#include "DatabasePath.h"
#include "SavedData.h"
#include "User.h"
#include "backend/records/CloudSave.h"
#include "core/records/db/LadderRows.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/services/DatabaseTree.h"
#include "platform/services/SignInUsers.h"
#include "platform/text/Url.h"

// A player's best score on a leaderboard stays.
static void WriteEntries(SavedData& saved, const DatabaseTree& tree, const std::string& path = "") {
    DatabasePath parsed(path);
    if (parsed.player.empty()) {
        for (const DatabaseEntry& child : tree.Select({.path = path}))
            WriteEntries(saved, tree, path + "/" + child.key);
        return;
    }
    LevelHighscore known, later;
    ReadJson(saved.ReadAny(parsed.kind, parsed.player), known);
    ReadJson(tree.Read(path), later);
    if (known.Highscore <= later.Highscore) saved.WriteAny(parsed.kind, parsed.player, tree.Read(path));
}

void SavedData::TakeFormerFile(const std::string& kind, const std::string& name, const std::string& text,
                               bool isFirstTime) {
    const Json json = Json::Parse(text);
    // SQLite would refuse those of another shape, and with them all others.
    if (kind == "users") ReadJson<User>(text);
    if (kind == "rates") ReadJson<std::vector<UserSave>>(text);

    if (kind == "database") {
        // Leaderboards came all in one, later in one for each, which replaces its part.
        if (isFirstTime) Run("DELETE FROM saved WHERE kind = ?", {name});
        DatabaseTree online;
        online.Put(name, DatabaseTree(json));
        WriteEntries(*this, online);
    } else if (kind == "sign-in") {
        auto known = Read<SignInUsers>(kind, name);
        // Or who began anew after the deletion would be taken for somebody else.
        std::erase_if(known.users, [&](auto& user) { return Read<User>("users", user.Id).IsDeleted; });
        for (const SignedInUser& user : ReadJson<SignInUsers>(text).users)
            for (const std::string& account : user.Providers)  // unless it is somebody else's by now
                known.Handle({.step = SignInRequest::Step::Link, .provider = account, .user = user});
        Write(kind, name, known);
    } else if (kind == "invites") {  // ann/Facebook
        size_t slash = name.rfind('/');
        WriteText(kind, name.substr(slash + 1) + "/" + name.substr(0, slash), text);
    } else if (kind == "rates") {  // of all players; those without a name are seed data
        Run("INSERT OR REPLACE INTO saved (kind, name, json)"
            " SELECT ?, value ->> 'UserId', value FROM json_each(?) WHERE value ->> 'UserId' <> ''",
            {kind + " " + name, text});
    } else if (kind == "games" && IsKnown(kind, name)) {
        auto known = Read<CloudData>(kind, name).UserData, later = ReadJson<CloudData>(text).UserData;
        if (!known || (later && !known->IsAheadOf(*later))) WriteText(kind, name, text);
    } else if (kind != "users" || !IsKnown(kind, name) || !Read<User>(kind, name).IsDeleted) {
        WriteText(kind, name, text);
    }
}

// Who goes back to the former server for a while has files that are newer than the database.
void SavedData::TakeFormerFiles() {
    const std::string former = folder + "/saved";
    if (!Files::FolderExists(former)) return;
    // The log would fill a disk with too little room for good, unless all in it is in the database before.
    database.Run("PRAGMA wal_checkpoint(TRUNCATE); BEGIN");
    const Json lastTime = ReadAny("former files", "taken");
    std::vector<std::pair<int64_t, std::string>> files;
    for (const std::string& file : Files::ListWithSubfolders(former)) {
        int64_t time = std::filesystem::last_write_time(former + "/" + file).time_since_epoch().count();
        if (lastTime.IsNull() || time > *lastTime.AsInt()) files.emplace_back(time, file);
    }
    std::ranges::sort(files);

    for (const auto& [time, file] : files) {
        bool wasDamaged = file.ends_with(".damaged");
        if (!file.ends_with(".json") && !wasDamaged) continue;  // it was never finished
        std::string kind = file.substr(0, file.find('/')), text;
        std::string name = UnescapeUrl(file.substr(kind.size() + 1, file.rfind(".json") - kind.size() - 1));
        try {
            text = Files::Read(former + "/" + file).value();
            if (!wasDamaged) TakeFormerFile(kind, name, text, lastTime.IsNull());
        } catch (const SqliteError&) {
            throw;  // there may be room later
        } catch (const std::exception&) {
            Log::CurrentException(file);
            wasDamaged = true;
        }
        if (wasDamaged)
            Run("INSERT OR REPLACE INTO saved (kind, name, json) VALUES (?, ?, ?)",
                {putAside + kind, name, text});
    }

    // Who was deleted on either server stays so.
    Run("DELETE FROM saved WHERE kind <> 'users' AND player IN"
        " (SELECT name FROM saved WHERE kind = 'users' AND json ->> 'IsDeleted')");
    if (!files.empty()) WriteAny("former files", "taken", files.back().first);
    database.Run("COMMIT");
    const std::string aside = NameAside(former, ".former-");
    std::filesystem::rename(former, aside);
    Log::Write(Log::Level::Notice,
               "what players saved is in " + file + " now; the former files are in " + aside);
}
