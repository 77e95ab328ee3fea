#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

// What SQLite refuses, for instance because the disk is full. It is no std::runtime_error: by that a service
// refuses one step of a request, and goes on.
struct SqliteError : std::exception {
    explicit SqliteError(std::string text) : text(std::move(text)) {}
    const char* what() const noexcept override { return text.c_str(); }
    std::string text;
};
struct SqliteDamage : SqliteError {  // the file is damaged
    using SqliteError::SqliteError;
};

// A connection to an SQLite database.
//
//     Sqlite database("people.db");
//     SqliteStatement find(database, "SELECT name FROM people WHERE age > ?");
//     find.Bind(1, 30);
//     while (find.Step()) Log::Info(find.Text(0));
class Sqlite {
public:
    Sqlite() = default;                        // none
    explicit Sqlite(const std::string& file);  // made by the first write
    Sqlite(const std::string& address, int flags);

    operator sqlite3*() const { return connection.get(); }
    void Run(const std::string& commands) const;      // with semicolons between them
    std::string Ask(const std::string& query) const;  // the first value; empty when there is none

    void CheckIntegrity() const;  // reads all of it; throws an SqliteDamage

    // From now on, not even a power cut loses a transaction that has ended.
    void KeepLog();
    // Whether the log was whole that a killed run has left. SQLite ignores it from the damage on without a
    // word, and gives what was there before.
    bool CheckLog() const;
    // Moves all of it into the database: it may still hold what was deleted. False as long as that has to
    // wait, for another reader or for room on the disk.
    bool EmptyLog() const;

private:
    std::shared_ptr<sqlite3> connection;
    int lastCommit = 0;  // in the log of a killed run
};

class SqliteStatement {
public:
    SqliteStatement(const Sqlite& database, const std::string& sql);
    ~SqliteStatement();
    SqliteStatement(const SqliteStatement&) = delete;

    void Bind(int index, const std::string& text);  // which stays where it is until the last step
    void Bind(int index, int64_t value);
    void Bind(int index, double value);

    bool Step();  // to the next row; false when there is none
    void Reset();

    int Columns() const;
    int Type(int column) const;  // SQLITE_INTEGER and the like
    std::string Text(int column) const;
    int64_t Int(int column) const;
    double Double(int column) const;

private:
    sqlite3* database;
    sqlite3_stmt* statement = nullptr;
};
