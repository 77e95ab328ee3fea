#include "platform/data/PreferencesFile.h"

#include <sqlite3.h>

#include <filesystem>
#include <stdexcept>

#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/text/Url.h"

namespace fs = std::filesystem;

namespace {

const std::string damaged = ".damaged-";  // and a number
constexpr const char* makeTable = "CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, value)";

using Damaged = SqliteDamage;

PreferenceValue ValueIn(const SqliteStatement& row, int column) {
    switch (row.Type(column)) {
        case SQLITE_INTEGER: return int(row.Int(column));
        case SQLITE_FLOAT: return float(row.Double(column));
        default: return std::make_shared<const std::string>(row.Text(column));
    }
}

}  // namespace

PreferenceValues PreferencesFile::Load() {
    if (!fs::exists(path)) return {};
    try {
        if (fs::file_size(path) == 0) throw Damaged("it is empty");  // sqlite would take it for a new one
        try {
            Open();
            PreferenceValues values = ReadAll();
            hasLostChanges = !database.CheckLog();
            return values;
        } catch (const Damaged&) {
            throw;
        } catch (const std::exception&) {
            OpenToRead();
            return ReadAll();
        }
    } catch (const Damaged& damage) {
        PutAside(damage.what());
        return {};
    }
}

// Opening writes a little. A full disk or a read-only folder refuses that, but not this.
void PreferencesFile::OpenToRead() {
    Close();
    bool hasLog = Files::Size(path + "-wal") > 0;  // the write-ahead log of a run that was killed
    std::string address = "file:" + EscapeUrl(path) + (hasLog ? "?readonly_shm=1" : "?immutable=1");
    database = Sqlite(address, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI);
}

PreferenceValues PreferencesFile::ReadAll() {
    // An index that does not fit its table would hide what is written from the next start. It can be made
    // anew.
    const char* findDamage = "PRAGMA integrity_check(1)";
    if (database.Ask(findDamage) != "ok") database.Run("REINDEX");
    if (std::string found = database.Ask(findDamage); found != "ok") throw Damaged(found);

    // On a full disk earlier versions left a file without its table.
    if (database.Ask("SELECT 1 FROM sqlite_schema WHERE name = 'preferences'").empty()) return {};

    PreferenceValues values;
    SqliteStatement rows(database, "SELECT key, value FROM preferences");
    while (rows.Step()) values.emplace(rows.Text(0), ValueIn(rows, 1));
    return values;
}

void PreferencesFile::Write(const PreferenceValues& changes) {
    if (!isOpen) {
        Close();
        Open();
    }
    database.Run("BEGIN IMMEDIATE");
    try {
        SqliteStatement set(database, "INSERT OR REPLACE INTO preferences (key, value) VALUES (?, ?)");
        SqliteStatement remove(database, "DELETE FROM preferences WHERE key = ?");
        for (const auto& [key, value] : changes) {
            SqliteStatement& statement = value.index() != 0 ? set : remove;
            statement.Bind(1, key);
            if (auto number = std::get_if<int>(&value)) statement.Bind(2, int64_t(*number));
            if (auto number = std::get_if<float>(&value)) statement.Bind(2, double(*number));
            if (auto text = std::get_if<SharedText>(&value)) statement.Bind(2, **text);
            statement.Step();
            statement.Reset();
        }
        database.Run("COMMIT");
    } catch (...) {
        sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}

void PreferencesFile::Open() {
    if (!fs::exists(path)) Make();
    database = Sqlite(path);
    database.KeepLog();
    database.Run(makeTable);
    isOpen = true;
}

// It appears with its table or not at all: what a full disk leaves of it would look damaged to the next
// start.
void PreferencesFile::Make() {
    Files::Replace(path, [](const std::string& unfinished) {
        Sqlite made(unfinished);
        made.Run("PRAGMA journal_mode = OFF");
        made.Run(makeTable);
    });
}

void PreferencesFile::Close() {
    database = {};
    isOpen = false;
}

bool PreferencesFile::WasDamaged() const {
    return fs::exists(path + damaged + "1");
}

void PreferencesFile::PutAside(const std::string& reason) {
    // What still waits in the write-ahead log belongs to the damaged file and may help to repair it.
    if (database) sqlite3_db_config(database, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    Close();
    std::string aside;
    auto holdsSomething = [&] { return Files::Size(aside) > 0 || Files::Size(aside + "-wal") > 0; };
    for (int number = 1; aside.empty() || holdsSomething(); ++number)
        aside = path + damaged + std::to_string(number);
    fs::rename(path, aside);
    Files::Move(path + "-wal", aside + "-wal");
    Files::Delete(path + "-shm");
    Log::Error(path + " is damaged (" + reason + "). It was renamed to " + aside + "; a new one is started.");
}
