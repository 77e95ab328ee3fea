// When a part of players.db is damaged, the rest goes on. When nothing can be read, or the file is gone, that
// is the copy of the day before.

#include <filesystem>

#include "SavedData.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/text/DeviceClock.h"

// ---- Damage

// Takes all that can be read into a new database. Rows lie in pages, in the order of their IDs. From a
// damaged page on it tries one ID after the other, and takes longer steps where that leads nowhere. Not in a
// transaction: SQLite reads nothing more in one that has met damage.
static bool TakeReadable(const Sqlite& database) {
    SqliteStatement rows(database, "SELECT rowid FROM damaged.saved WHERE rowid >= ? ORDER BY rowid");
    SqliteStatement take(database,
                         "INSERT OR REPLACE INTO saved (kind, name, json)"
                         " SELECT iif(json_valid(json) OR kind GLOB 'damaged *', '', 'damaged ') || kind,"
                         " name, json FROM damaged.saved WHERE rowid = ?");
    bool hasRows = false;
    for (int64_t next = 1, skipped = 0; skipped < int64_t(1) << 40; skipped += 1 + skipped / 100) {
        try {
            rows.Reset();
            rows.Bind(1, next + skipped);
            for (; rows.Step(); ++next) {
                next = rows.Int(0);
                skipped = 0;
                take.Reset();
                take.Bind(1, next);
                take.Step();
                hasRows = true;
            }
            break;
        } catch (const SqliteDamage&) {
        }
    }
    return hasRows;
}

// Names may still stand in the index. Nobody else gets the ID of a user who is lost.
static void NoteLost(const Sqlite& database) {
    SqliteStatement lost(database,
                         "INSERT INTO saved (kind, name, json)"
                         " SELECT 'damaged ' || kind, name, '' FROM damaged.saved AS lost WHERE NOT EXISTS"
                         " (SELECT 1 FROM saved WHERE name = lost.name"
                         " AND kind IN (lost.kind, 'damaged ' || lost.kind)) ORDER BY kind, name"
                         " RETURNING substr(kind, 9) || '/' || name");
    while (lost.Step()) Log::Error(lost.Text(0) + " is lost");
}

void SavedData::Repair() {
    const std::string repaired = file + ".unfinished";
    Files::Delete(repaired);  // left by a full disk or a crash
    backup = {};              // it would report the same damage once more
    bool isReadable = false;
    try {
        Sqlite next(repaired);
        SqliteStatement attach(next, "ATTACH ? AS damaged");
        attach.Bind(1, file);
        attach.Step();
        next.Run("PRAGMA journal_mode = MEMORY; PRAGMA synchronous = OFF");
        next.Run(schema);
        isReadable = TakeReadable(next);
        if (isReadable) TryRun("looking for what is lost", [&] { NoteLost(next); });
        next.Run("PRAGMA synchronous = FULL; PRAGMA user_version = 1");  // writes all to the disk
    } catch (const SqliteDamage&) {
        // Nothing says any more where the rows lie.
    }
    std::string aside = PutAside(file, ".damaged-");
    Files::Move(file + "-wal", aside + "-wal");
    Files::Delete(file + "-shm");
    if (isReadable) std::filesystem::rename(repaired, file);
    Log::Error(file + " is damaged (" + damage + "). It was renamed to " + aside +
               (isReadable ? "; all that could be read goes on." : "."));
    damage.clear();
}

// ---- The copy of the day before

// Gives the damage that it meets; then the copy of an earlier time stays.
static std::string Copy(const std::string& file, const std::string& to) {
    const std::string unfinished = to + ".unfinished";
    Files::Delete(unfinished);  // left by a crash
    try {
        Sqlite database(file);
        if (std::string damage = database.Ask("PRAGMA integrity_check(1)"); damage != "ok") return damage;
        SqliteStatement copy(database, "VACUUM INTO ?");
        copy.Bind(1, unfinished);
        copy.Step();
        std::filesystem::rename(unfinished, to);
        return "";
    } catch (const SqliteDamage& damage) {
        return damage.what();
    } catch (...) {
        Files::Delete(unfinished);  // on a full disk players need the room
        throw;
    }
}

// It is the first thing of a day, so the copy has all of the day before.
void SavedData::Backup() {
    using namespace std::chrono_literals;
    if (!database || (backup.valid() && backup.wait_for(0s) != std::future_status::ready)) return;
    if (backup.valid()) damage = backup.get();
    if (!damage.empty()) database = {};  // the next request finds it repaired
    DateTime today = DeviceClock::Now().Date();
    if (!database || std::exchange(lastBackup, today) == today) return;
    std::optional<Files::Times> times = Files::TimesOf(dayBefore);
    if (times && times->changed.Date() == today) return;
    backup = std::async(std::launch::async, Copy, file, dayBefore);
}
