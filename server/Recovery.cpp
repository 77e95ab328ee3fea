// When a part of players.db is damaged, the rest goes on. When nothing can be read, or the file is gone, that
// is the copy of the day before.

#include <filesystem>

#include "SavedData.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/data/SqliteRecovery.h"
#include "platform/text/DeviceClock.h"

// Takes all that can be read into a new database.
static bool TakeReadable(const Sqlite& database) {
    bool isReadable = SqliteRecovery::ForEachRow(
        database, "damaged.saved",
        "INSERT OR REPLACE INTO saved (kind, name, json)"
        " SELECT iif(json_valid(json) OR kind GLOB 'damaged *', '', 'damaged ') || kind, name, json"
        " FROM damaged.saved WHERE rowid = ?");
    // Names may still stand in the index. Nobody else gets the ID of a user who is lost.
    auto noteLost = [&] {
        SqliteStatement lost(
            database,
            "INSERT INTO saved (kind, name, json)"
            " SELECT 'damaged ' || kind, name, '' FROM damaged.saved AS lost WHERE NOT EXISTS"
            " (SELECT 1 FROM saved WHERE name = lost.name"
            " AND kind IN (lost.kind, 'damaged ' || lost.kind)) ORDER BY kind, name"
            " RETURNING substr(kind, 9) || '/' || name");
        while (lost.Step()) Log::Error(lost.Text(0) + " is lost");
    };
    if (isReadable) TryRun("looking for what is lost", noteLost);
    return isReadable;
}

void SavedData::Repair() {
    const std::string repaired = file + ".unfinished";
    Files::Delete(repaired);  // left by a full disk or a crash
    bool isReadable = false;
    try {
        Sqlite next(repaired);
        SqliteStatement attach(next, "ATTACH ? AS damaged");
        attach.Bind(1, file);
        attach.Step();
        next.Run("PRAGMA journal_mode = MEMORY; PRAGMA synchronous = OFF");
        next.Run(schema);
        isReadable = TakeReadable(next);
        next.Run("PRAGMA synchronous = FULL; PRAGMA user_version = 1");  // writes all to the disk
    } catch (const SqliteDamage&) {                                      // of what says where the rows lie
    }
    std::string aside = PutAside(file, ".damaged-");
    Files::Move(file + "-wal", aside + "-wal");
    Files::Delete(file + "-shm");
    if (isReadable) std::filesystem::rename(repaired, file);
    Log::Error(file + " is damaged (" + damage + "). It was renamed to " + aside +
               (isReadable ? "; all that could be read goes on." : "."));
    damage.clear();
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
    backup = std::async(std::launch::async, SqliteRecovery::Copy, file, dayBefore);
}
