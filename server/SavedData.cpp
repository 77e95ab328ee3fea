#include "SavedData.h"

#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <limits>

#include "ApiError.h"
#include "Limits.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"

// `player` is whom it belongs to, and with whom it is deleted. What comes out of the JSON is stored, since a
// damaged text would not give it again.
const std::string SavedData::schema = R"(
    CREATE TABLE IF NOT EXISTS saved (
        kind TEXT, name TEXT, json TEXT,
        player TEXT AS (CASE kind WHEN 'votes' THEN NULL WHEN 'sign-in' THEN NULL
                                  WHEN 'affiliates' THEN json ->> 'UserId'
                                  WHEN 'invites' THEN substr(name, instr(name, '/') + 1) ELSE name END) STORED,
        score INTEGER AS (CASE WHEN kind GLOB 'Leaderboards/*' THEN json ->> 'Highscore' END) STORED,
        device TEXT AS (CASE kind WHEN 'users' THEN json ->> '$.Proofs[0]' END) STORED,
        PRIMARY KEY (kind, name));
    CREATE INDEX IF NOT EXISTS ofPlayer ON saved (player);
    CREATE INDEX IF NOT EXISTS byScore ON saved (kind, score) WHERE score IS NOT NULL;
    CREATE INDEX IF NOT EXISTS ofDevice ON saved (device) WHERE device IS NOT NULL;

    -- The accounts that users have linked
    CREATE TABLE IF NOT EXISTS accounts (type TEXT, id TEXT, player TEXT, PRIMARY KEY (type, id, player));
    CREATE INDEX IF NOT EXISTS accountsOf ON accounts (player);
    CREATE TRIGGER IF NOT EXISTS link AFTER INSERT ON saved WHEN new.kind = 'users' BEGIN
        DELETE FROM accounts WHERE player = new.name;
        INSERT OR IGNORE INTO accounts SELECT value ->> 'AccountType', value ->> 'AccountId', new.name
            FROM json_each(new.json, '$.Accounts');
    END;
)";

// ---- The database

// A disk gives a file much faster from the beginning to the end than page by page, as the check asks for it.
// Not once SQLite has opened it: closing it would end SQLite's locks, and any program that looks at the
// database could take its log away.
static void ReadAhead(const std::string& path) {
    std::ifstream(path, std::ios::binary).ignore(std::numeric_limits<std::streamsize>::max());
}

void SavedData::Open() {
    const auto start = Clock::now();
    if (start < nextAttempt) throw SqliteError(file + " could not be opened a moment ago");
    try {
        std::filesystem::create_directories(folder);
        try {
            ReadAhead(file);
            Connect();
            // Before anybody plays: a wrong index would give a player's ID to somebody else, and a wrong list
            // of free pages would have records written over.
            Sqlite(file).CheckIntegrity();
        } catch (const SqliteDamage& damage) {
            Repair(damage.what());
            database = forCopy = {};  // also without room for that: KeepLog closes the file, see ReadAhead
            Connect();
        }
    } catch (const std::exception& error) {
        database = forCopy = {};
        // There is other work than to try this again and again, as on a full disk.
        nextAttempt = Clock::now() + 10 * (Clock::now() - start);
        throw SqliteError(error.what());
    }
}

// Somebody may have put it there by hand.
static void MakeWritable(const std::string& path) {
    using std::filesystem::perms;
    if (!Files::Exists(path) || eaccess(path.c_str(), W_OK) == 0) return;
    // Through a link, the log lies beside the database itself. One beside the link is a former one.
    if (!Files::Copy(std::filesystem::canonical(path).string() + "-wal", path + "-wal"))
        Files::Delete(path + "-wal");
    Files::Replace(path, [&](const std::string& own) {
        std::filesystem::copy_file(path, own);
        std::filesystem::permissions(own, perms::owner_read | perms::owner_write);
    });
}

void SavedData::Connect() {
    if (Files::Size(file) == 0 && Files::Copy(dayBefore, file))
        Log::Warning(file + " is gone: the copy of the day before goes on");
    MakeWritable(file);
    // Still through a link, they lie beside the database itself.
    for (const char* part : {"-wal", "-shm"})
        MakeWritable(std::filesystem::weakly_canonical(file).string() + part);
    database = Sqlite(file);
    database.KeepLog();
    database.CheckLog();
    database.Run("PRAGMA cache_size = -32000; PRAGMA secure_delete = ON");
    database.Run(schema);
    TakeFormerFiles();
    forCopy = Sqlite(file);
    forCopy.Ask("PRAGMA schema_version");    // opens its log as well
    logKnowsDeleted = !database.EmptyLog();  // maybe, as a killed run leaves it
}

std::string SavedData::NameAside(const std::string& path, const std::string& ending) {
    int number = 1;
    while (std::filesystem::exists(path + ending + std::to_string(number))) ++number;
    return path + ending + std::to_string(number);
}

std::vector<SavedData::Row> SavedData::Run(const std::string& sql, const std::vector<std::string>& values) {
    if (!database) Open();
    if (isRequest && sqlite3_get_autocommit(database)) database.Run("BEGIN");
    SqliteStatement statement(database, sql);
    for (size_t i = 0; i < values.size(); ++i) statement.Bind(int(i) + 1, values[i]);
    std::vector<Row> rows;
    while (statement.Step()) {
        Row& row = rows.emplace_back();
        for (int i = 0; i < statement.Columns(); ++i) row.push_back(statement.Text(i));
    }
    return rows;
}

JsonResponse SavedData::AllOrNothing(const std::function<JsonResponse()>& respond) {
    isRequest = true;
    try {
        JsonResponse response = respond();
        isRequest = false;
        if (!database) return response;
        if (!sqlite3_get_autocommit(database)) Run("COMMIT");
        if (logKnowsDeleted) logKnowsDeleted = !database.EmptyLog();
        return response;
    } catch (const SqliteDamage& damage) {
        isRequest = false;
        Repair(damage.what());
        throw;
    } catch (...) {
        isRequest = false;
        if (database) sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}

// ---- Records

std::optional<std::string> SavedData::Find(const std::string& kind, const std::string& name) {
    if (name.empty() || name.size() > Limits::Text)
        throw ApiError(APIResult::BadRequest, "no name, or too long a one");
    std::vector<Row> rows = Run("SELECT json FROM saved WHERE kind = ? AND name = ?", {kind, name});
    return rows.empty() ? std::nullopt : std::optional(std::move(rows[0][0]));
}

bool SavedData::Read(const std::string& kind, const std::string& name, const TypeInfo& type, void* record) {
    std::optional<std::string> text = Find(kind, name);
    if (!text) return ReadSeed(kind, name, type, record);
    return TryToRead(kind, name, [&] { ReadJson(std::string_view(*text), type, record); });
}

Json SavedData::ReadAny(const std::string& kind, const std::string& name) {
    Json json;
    std::optional<std::string> text = Find(kind, name);
    if (text) TryToRead(kind, name, [&] { json = Json::Parse(*text); });
    return json;
}

// A damaged text goes on as it was the day before. A record that is no longer understood is put aside.
bool SavedData::TryToRead(const std::string& kind, const std::string& name,
                          const std::function<void()>& read) {
    if (TryRun(kind + "/" + name, read)) return true;
    if (!Json::IsValid(*Find(kind, name))) throw SqliteDamage(kind + "/" + name + " is damaged");
    Run("UPDATE OR REPLACE saved SET kind = ? WHERE kind = ? AND name = ?", {putAside + kind, kind, name});
    return false;
}

bool SavedData::ReadSeed(const std::string& kind, const std::string& name, const TypeInfo& type,
                         void* record) const {
    std::optional<std::string> text = seedFile.empty() ? std::nullopt : Files::Read(seedFile);
    return !text || TryRun(seedFile, [&] {
        Json all = Json::ParseContent(*text);
        const Json* things = all.Find(kind);
        const Json* thing = things ? things->Find(name) : nullptr;
        if (thing) ReadJson(*thing, type, record);
    });
}

void SavedData::WriteText(const std::string& kind, const std::string& name, const std::string& text) {
    // Two letters of a request can stand for a whole record, and all wait while somebody reads them again.
    if (text.size() > Limits::Save) throw ApiError(APIResult::BadRequest, "this is too much to keep");
    if (Find(kind, name) == text) return;
    Run("INSERT OR REPLACE INTO saved (kind, name, json) VALUES (?, ?, ?)", {kind, name, text});
}

bool SavedData::IsKnown(const std::string& kind, const std::string& name) {
    return !Run("SELECT 1 FROM saved WHERE name = ? AND kind IN (?, ?)", {name, kind, putAside + kind})
                .empty();
}

void SavedData::Delete(const std::string& kind, const std::string& name) {
    Run("DELETE FROM saved WHERE name = ? AND kind IN (?, ?)", {name, kind, putAside + kind});
}

void SavedData::DeletePlayer(const std::string& userId) {
    Run("DELETE FROM saved WHERE player = ? AND kind <> 'former files'", {userId});
    logKnowsDeleted = true;
}
