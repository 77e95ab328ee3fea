#include "platform/data/Sqlite.h"

#include <sqlite3.h>

#include <fstream>

#include "platform/base/Log.h"
#include "platform/data/Files.h"

static void Check(sqlite3* database, int result) {
    if (result == SQLITE_OK || result == SQLITE_ROW || result == SQLITE_DONE) return;
    std::string message = sqlite3_errmsg(database);
    // A key that is there twice breaks the constraint, and another format is a damaged byte of the header.
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_CONSTRAINT ||
        message == "unsupported file format")
        throw SqliteDamage(message);
    throw SqliteError(message);
}

// ---- The connection

constexpr int busyTimeout = 5000;  // ms; another one may be writing

Sqlite::Sqlite(const std::string& file) : Sqlite(file, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE) {}

Sqlite::Sqlite(const std::string& address, int flags) {
    sqlite3* opened = nullptr;
    int result = sqlite3_open_v2(address.c_str(), &opened, flags, nullptr);
    connection.reset(opened, sqlite3_close);
    Check(opened, result);
    sqlite3_busy_timeout(opened, busyTimeout);
}

void Sqlite::Run(const std::string& commands) const {
    Check(*this, sqlite3_exec(*this, commands.c_str(), nullptr, nullptr, nullptr));
}

std::string Sqlite::Ask(const std::string& query) const {
    SqliteStatement statement(*this, query);
    return statement.Step() ? statement.Text(0) : "";
}

void Sqlite::CheckIntegrity() const {
    std::string damage = Ask("PRAGMA integrity_check(1)");
    if (damage != "ok") throw SqliteDamage(damage);
}

// ---- The write-ahead log

// The frame that ends the last transaction, or 0; whether or not SQLite can read as far. Numbers are
// big-endian, and frames of an earlier round have another salt (sqlite.org/fileformat2.html).
static int LastCommitIn(const std::string& log) {
    // A page has its usual size: what the log itself says of it may be damaged.
    constexpr size_t headSize = 32, pageSize = 4096, frameSize = 24 + pageSize;
    auto number = [](const std::string& bytes, size_t at) {
        uint32_t value = 0;
        for (size_t i = 0; i < 4; ++i) value = value << 8 | uint8_t(bytes[at + i]);
        return value;
    };
    // One after the other: while the daily copy is made, the log can grow beyond what fits into the memory.
    std::ifstream file(log, std::ios::binary);
    std::string head(headSize, '\0'), frame(frameSize, '\0');
    file.read(head.data(), headSize);
    int last = 0;
    for (int i = 1; file.read(frame.data(), frameSize); ++i) {
        // One of both halves is enough: the other one may be damaged.
        bool isOfThisRound = number(frame, 8) == number(head, 16) || number(frame, 12) == number(head, 20);
        if (isOfThisRound && number(frame, 4) != 0) last = i;
    }
    return last;
}

void Sqlite::KeepLog() {
    const std::string file = sqlite3_db_filename(*this, "main"), log = file + "-wal";
    // A copy begins without a log, as a new file does; the last of these bytes is 1 then. SQLite would take
    // that of the database which it replaces for its own.
    char header[19] = {};
    std::ifstream(file, std::ios::binary).read(header, sizeof(header));
    if (header[18] == 1 || Files::Size(file) == 0) Files::Delete(log);
    lastCommit = LastCommitIn(log);
    Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
}

bool Sqlite::CheckLog() const {
    if (lastCommit == 0) return true;
    int frames = 0;
    int result = sqlite3_wal_checkpoint_v2(*this, nullptr, SQLITE_CHECKPOINT_PASSIVE, &frames, nullptr);
    if (result != SQLITE_OK || frames >= lastCommit) return true;
    const std::string log = sqlite3_db_filename(*this, "main") + std::string("-wal");
    Log::Error(log + " is damaged: the latest changes are lost");
    TryRun("keeping " + log, [&] { Files::Copy(log, log + ".damaged"); });
    EmptyLog();  // else the next start would find the rest of it again
    return false;
}

bool Sqlite::EmptyLog() const {
    sqlite3_busy_timeout(*this, 0);
    int result = sqlite3_wal_checkpoint_v2(*this, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
    sqlite3_busy_timeout(*this, busyTimeout);
    return result == SQLITE_OK;
}

// ---- Statements

SqliteStatement::SqliteStatement(const Sqlite& database, const std::string& sql) : database(database) {
    Check(database, sqlite3_prepare_v2(database, sql.c_str(), -1, &statement, nullptr));
}

SqliteStatement::~SqliteStatement() {
    sqlite3_finalize(statement);
}

void SqliteStatement::Bind(int index, const std::string& text) {
    Check(database,
          sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8));
}

void SqliteStatement::Bind(int index, int64_t value) {
    Check(database, sqlite3_bind_int64(statement, index, value));
}

void SqliteStatement::Bind(int index, double value) {
    Check(database, sqlite3_bind_double(statement, index, value));
}

bool SqliteStatement::Step() {
    int result = sqlite3_step(statement);
    Check(database, result);
    return result == SQLITE_ROW;
}

void SqliteStatement::Reset() {
    sqlite3_reset(statement);
}

int SqliteStatement::Columns() const {
    return sqlite3_column_count(statement);
}

int SqliteStatement::Type(int column) const {
    return sqlite3_column_type(statement, column);
}

std::string SqliteStatement::Text(int column) const {
    auto bytes = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return bytes ? std::string(bytes, size_t(sqlite3_column_bytes(statement, column))) : "";
}

int64_t SqliteStatement::Int(int column) const {
    return sqlite3_column_int64(statement, column);
}

double SqliteStatement::Double(int column) const {
    return sqlite3_column_double(statement, column);
}
