#include "platform/data/SqliteRecovery.h"

#include <filesystem>

#include "platform/data/Files.h"
#include "platform/data/Sqlite.h"

std::string SqliteRecovery::Copy(const std::string& file, const std::string& to) {
    const std::string unfinished = to + ".unfinished";
    try {
        Sqlite database(file);
        if (std::string damage = database.Ask("PRAGMA integrity_check(1)"); damage != "ok") return damage;
        Files::Delete(unfinished);  // left by a crash
        SqliteStatement copy(database, "VACUUM INTO ?");
        copy.Bind(1, unfinished);
        copy.Step();
    } catch (const SqliteDamage& damage) {
        return damage.what();
    }
    std::filesystem::rename(unfinished, to);
    return "";
}

// Rows lie in pages, in the order of their IDs. From a damaged page on it tries one ID after the other, and
// takes longer steps where that leads nowhere.
bool SqliteRecovery::ForEachRow(const Sqlite& database, const std::string& table,
                                const std::string& command) {
    SqliteStatement rows(database, "SELECT rowid FROM " + table + " WHERE rowid >= ? ORDER BY rowid");
    SqliteStatement run(database, command);
    bool hasRows = false;
    for (int64_t next = 1, skipped = 0; skipped < int64_t(1) << 40; skipped += 1 + skipped / 100) {
        try {
            rows.Reset();
            rows.Bind(1, next + skipped);
            for (; rows.Step(); ++next) {
                next = rows.Int(0);
                skipped = 0;
                run.Reset();
                run.Bind(1, next);
                run.Step();
                hasRows = true;
            }
            break;
        } catch (const SqliteDamage&) {
        }
    }
    return hasRows;
}
