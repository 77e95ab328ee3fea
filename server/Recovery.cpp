// When a part of players.db is damaged, what can be read goes on, and the rest as it was the day before.

#include <sqlite3.h>

#include <filesystem>

#include "SavedData.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/text/DeviceClock.h"

// ---- Damage

static void RunWith(SqliteStatement& statement, const std::vector<std::string>& values) {
    statement.Reset();
    for (size_t i = 0; i < values.size(); ++i) statement.Bind(int(i) + 1, values[i]);
    statement.Step();
}

// Rows lie in pages, in the order of their IDs, and a page may be damaged or hold the rows of another one.
// Behind a damaged page it tries one ID after the other, and takes longer steps where that leads nowhere.
void SavedData::TakeReadable(const Sqlite& from, const Sqlite& into) {
    std::optional<SqliteStatement> rows;
    auto find = [&] {
        from.Run("PRAGMA writable_schema = ON");  // or one lost index would hide everything
        rows.emplace(from, "SELECT rowid, kind, name, json FROM saved WHERE rowid >= ? ORDER BY rowid");
    };
    if (!TryRun("looking for what can be read", find)) return;
    SqliteStatement take(into, "INSERT OR REPLACE INTO saved (kind, name, json) VALUES (?, ?, ?)");
    for (int64_t next = 0, skipped = 0, highest = 0; skipped < int64_t(1) << 40;) {
        const int64_t first = next + skipped;
        int64_t last = -1;
        try {
            rows->Reset();
            rows->Bind(1, first);
            while (rows->Step()) {
                last = rows->Int(0);
                highest = std::max(highest, last);
                const std::string kind = rows->Text(1), json = rows->Text(3);
                bool isSound = kind.starts_with(putAside) || Json::IsValid(json);
                RunWith(take, {isSound ? kind : putAside + kind, rows->Text(2), json});
            }
            return;
        } catch (const SqliteDamage&) {
            if (last < 0) {
                skipped += 1 + skipped / 100;
                continue;
            }
            next = 1 + (last >= first ? last : std::max(first, highest));
            skipped = 0;
        }
    }
}

// The index may still name what is in neither. It is read from both ends: a part of it may be damaged, too.
static void NoteNames(const Sqlite& from, const Sqlite& into) {
    for (const std::string order : {"kind, name", "kind DESC, name DESC"})
        TryRun("looking for what is lost", [&] {
            SqliteStatement names(from, "SELECT kind, name FROM saved ORDER BY " + order);
            SqliteStatement note(into, R"(
                INSERT OR IGNORE INTO saved (kind, name, json) SELECT 'damaged ' || ?1, ?2, ''
                WHERE NOT EXISTS (SELECT 1 FROM saved WHERE kind = ?1 AND name = ?2))");
            while (names.Step()) RunWith(note, {names.Text(0), names.Text(1)});
        });
}

void SavedData::Rebuild(const Sqlite& next) const {
    next.Run("BEGIN;" + schema);
    if (Files::Exists(dayBefore)) TakeReadable(Sqlite(dayBefore), next);
    // What replaces one of these gets a higher ID.
    const std::string isOlder = "rowid <= " + next.Ask("SELECT ifnull(max(rowid), 0) FROM saved");
    TakeReadable(database, next);

    // Who has no device any more was deleted since, or is a guest whose game was: see DeleteGuestGames.
    next.Run("DELETE FROM saved WHERE " + isOlder + R"( AND kind <> 'users' AND player IN
                (SELECT name FROM saved WHERE kind = 'users' AND json ->> 'DeviceId' = ''))");
    SqliteStatement older(next, "SELECT kind || '/' || name FROM saved WHERE " + isOlder);
    while (older.Step()) Log::Error(older.Text(0) + " goes on as it was the day before");

    // Nobody else gets the ID of a player who is lost.
    NoteNames(database, next);
    next.Run(R"(
        INSERT OR IGNORE INTO saved (kind, name, json) SELECT DISTINCT 'damaged users', player, '' FROM saved
        WHERE player NOT IN (SELECT name FROM saved WHERE kind = 'users')
            AND kind <> 'former files' AND kind NOT GLOB 'damaged *')");
    SqliteStatement lost(next, R"(
        SELECT substr(kind, 9) || '/' || name FROM saved AS lost WHERE kind GLOB 'damaged *'
            AND NOT EXISTS (SELECT 1 FROM saved WHERE kind = substr(lost.kind, 9) AND name = lost.name))");
    while (lost.Step()) Log::Error(lost.Text(0) + " is lost");
    next.Run("COMMIT");
}

// Without room for that, all whose data lie elsewhere play on with the damaged file.
void SavedData::Repair(const std::string& damage) {
    // SQLite reads nothing more in a transaction that has met damage.
    sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
    const auto start = Clock::now();
    if (start < nextAttempt) return;
    backup = {};  // it would report the same damage once more
    const std::string aside = NameAside(file, ".damaged-");
    auto replace = [&](const std::string& repaired) {
        Rebuild(Sqlite(repaired));
        // As a link: a killed server finds either the damaged database or the repaired one.
        std::error_code noLinks;  // on some file systems
        std::filesystem::create_hard_link(file, aside, noLinks);
        if (noLinks) Files::Copy(file, aside);
    };
    if (!TryRun("repairing " + file, [&] { Files::Replace(file, replace); })) {
        nextAttempt = Clock::now() + 10 * (Clock::now() - start);
        return;
    }
    Files::Move(file + "-wal", aside + "-wal");
    database = forCopy = {};
    Log::Error(file + " is damaged (" + damage + "): all that can be read goes on");
}

// ---- The copy of the day before

// While the database is damaged, the copy of an earlier time stays.
static void Copy(const Sqlite& database, const std::string& to) {
    database.CheckIntegrity();
    // SQLite has nothing against a changed byte in a text. And in an emptied file this fails.
    SqliteStatement texts(database,
                          "SELECT kind || '/' || name, json FROM saved WHERE kind NOT GLOB 'damaged *'");
    while (texts.Step())
        if (!Json::IsValid(texts.Text(1))) throw SqliteDamage(texts.Text(0) + " is damaged");
    Files::Replace(to, [&](const std::string& unfinished) {
        SqliteStatement copy(database, "VACUUM INTO ?");
        copy.Bind(1, unfinished);
        copy.Step();
    });
}

// It is the first thing of a day, so the copy has all of the day before.
void SavedData::Backup() {
    using namespace std::chrono_literals;
    if (!database || (backup.valid() && backup.wait_for(0s) != std::future_status::ready)) return;
    try {
        if (backup.valid()) backup.get();
    } catch (const SqliteDamage& damage) {
        return Repair(damage.what());
    }
    DateTime today = DeviceClock::Now().Date();
    if (std::exchange(lastBackup, today) == today) return;
    std::optional<Files::Times> times = Files::TimesOf(dayBefore);
    if (times && times->changed.Date() == today) return;
    backup = std::async(std::launch::async, Copy, forCopy, dayBefore);
}
