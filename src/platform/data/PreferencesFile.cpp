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

struct Damaged : std::runtime_error {
    using std::runtime_error::runtime_error;
};

void Check(sqlite3* database, int result) {
    if (result == SQLITE_OK || result == SQLITE_ROW || result == SQLITE_DONE) return;
    std::string message = sqlite3_errmsg(database);
    // A key that is there twice breaks the constraint.
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_CONSTRAINT)
        throw Damaged(message);
    throw std::runtime_error(message);
}

class Statement {
public:
    Statement(sqlite3* database, const char* sql) : database(database) {
        Check(database, sqlite3_prepare_v2(database, sql, -1, &statement, nullptr));
    }
    ~Statement() { sqlite3_finalize(statement); }
    Statement(const Statement&) = delete;

    bool Step() {
        int result = sqlite3_step(statement);
        Check(database, result);
        return result == SQLITE_ROW;
    }
    void Reset() { sqlite3_reset(statement); }

    void Bind(int index, const std::string& text) {
        Check(database,
              sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8));
    }
    void Bind(int index, const SharedText& text) { Bind(index, *text); }
    void Bind(int index, int value) { Check(database, sqlite3_bind_int(statement, index, value)); }
    void Bind(int index, float value) {
        Check(database, sqlite3_bind_double(statement, index, double(value)));
    }
    void Bind(int index, std::monostate) { Check(database, sqlite3_bind_null(statement, index)); }

    std::string Text(int column) {
        auto bytes = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
        return bytes ? std::string(bytes, size_t(sqlite3_column_bytes(statement, column))) : "";
    }
    PreferenceValue Value(int column) {
        switch (sqlite3_column_type(statement, column)) {
            case SQLITE_INTEGER: return sqlite3_column_int(statement, column);
            case SQLITE_FLOAT: return float(sqlite3_column_double(statement, column));
            default: return std::make_shared<const std::string>(Text(column));
        }
    }

private:
    sqlite3* database;
    sqlite3_stmt* statement = nullptr;
};

// The frame of the write-ahead log that ends its last transaction, or 0; whether or not sqlite can read as
// far. Numbers are big-endian, and frames of an earlier round have another salt
// (sqlite.org/fileformat2.html).
int LastCommitIn(const std::string& log) {
    constexpr size_t headSize = 32, frameHeadSize = 24, saltSize = 8;
    std::string bytes = Files::Read(log).value_or("");
    auto number = [&](size_t at) {
        uint32_t value = 0;
        for (size_t i = 0; i < 4; ++i) value = value << 8 | uint8_t(bytes[at + i]);
        return value;
    };
    if (bytes.size() < headSize) return 0;
    const size_t frameSize = frameHeadSize + number(8);
    int last = 0, frame = 0;
    for (size_t at = headSize; at + frameSize <= bytes.size(); at += frameSize) {
        ++frame;
        bool isOfThisRound = bytes.compare(at + 8, saltSize, bytes, 16, saltSize) == 0;
        if (isOfThisRound && number(at + 4) != 0) last = frame;
    }
    return last;
}

}  // namespace

PreferenceValues PreferencesFile::Load() {
    if (!fs::exists(path)) return {};
    try {
        if (fs::file_size(path) == 0) throw Damaged("it is empty");  // sqlite would take it for a new one
        try {
            int lastCommit = LastCommitIn(path + "-wal");
            Open();
            PreferenceValues values = ReadAll();
            if (lastCommit > 0) CheckLog(lastCommit);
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

// From the first damaged frame on sqlite ignores the log without a word, and gives what was there before.
void PreferencesFile::CheckLog(int lastCommit) {
    int frames = 0;
    int result = sqlite3_wal_checkpoint_v2(database, nullptr, SQLITE_CHECKPOINT_PASSIVE, &frames, nullptr);
    if (result != SQLITE_OK || frames >= lastCommit) return;
    hasLostChanges = true;
    Log::Error(path + "-wal is damaged: the latest changes are lost");
    Run("PRAGMA wal_checkpoint(TRUNCATE)");  // else the next start would find the rest of it again
}

// Opening writes a little. A full disk or a read-only folder refuses that, but not this.
void PreferencesFile::OpenToRead() {
    Close();
    bool hasLog = Files::Size(path + "-wal") > 0;  // the write-ahead log of a run that was killed
    std::string address = "file:" + EscapeUrl(path) + (hasLog ? "?readonly_shm=1" : "?immutable=1");
    Check(database,
          sqlite3_open_v2(address.c_str(), &database, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, nullptr));
}

PreferenceValues PreferencesFile::ReadAll() {
    auto findDamage = [this] {
        Statement check(database, "PRAGMA integrity_check(1)");
        return check.Step() && check.Text(0) != "ok" ? check.Text(0) : "";
    };
    // An index that does not fit its table would hide what is written from the next start. It can be made
    // anew.
    if (!findDamage().empty()) Run("REINDEX");
    if (std::string damage = findDamage(); !damage.empty()) throw Damaged(damage);

    // On a full disk earlier versions left a file without its table.
    if (!Statement(database, "SELECT 1 FROM sqlite_schema WHERE name = 'preferences'").Step()) return {};

    PreferenceValues values;
    Statement rows(database, "SELECT key, value FROM preferences");
    while (rows.Step()) values.emplace(rows.Text(0), rows.Value(1));
    return values;
}

void PreferencesFile::Write(const PreferenceValues& changes) {
    if (!isOpen) {
        Close();
        Open();
    }
    Run("BEGIN IMMEDIATE");
    try {
        Statement set(database, "INSERT OR REPLACE INTO preferences (key, value) VALUES (?, ?)");
        Statement remove(database, "DELETE FROM preferences WHERE key = ?");
        for (const auto& [key, value] : changes) {
            bool isSet = value.index() != 0;
            Statement& statement = isSet ? set : remove;
            statement.Bind(1, key);
            if (isSet) std::visit([&](const auto& given) { statement.Bind(2, given); }, value);
            statement.Step();
            statement.Reset();
        }
        Run("COMMIT");
    } catch (...) {
        sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
        throw;
    }
}

void PreferencesFile::Open() {
    if (!fs::exists(path)) Make();
    Connect(path);
    sqlite3_busy_timeout(database, 5000);  // a second copy of the game may be writing
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = FULL");
    Run(makeTable);
    isOpen = true;
}

// It appears with its table or not at all: what a full disk leaves of it would look damaged to the next
// start.
void PreferencesFile::Make() {
    fs::create_directories(fs::path(path).parent_path());
    std::string unfinished = path + ".unfinished";
    Files::Delete(unfinished);  // left by a full disk or a crash
    Connect(unfinished);
    Run("PRAGMA journal_mode = OFF");
    Run(makeTable);
    Close();
    Files::Delete(path + "-wal");  // of a file that is gone: it would be taken for this one's
    fs::rename(unfinished, path);
}

void PreferencesFile::Connect(const std::string& file) {
    int result = sqlite3_open(file.c_str(), &database);
    Check(database, result);
}

void PreferencesFile::Close() {
    sqlite3_close(database);
    database = nullptr;
    isOpen = false;
}

void PreferencesFile::Run(const char* command) {
    Check(database, sqlite3_exec(database, command, nullptr, nullptr, nullptr));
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
