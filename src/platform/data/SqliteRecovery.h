#pragma once

#include <string>

class Sqlite;

// For SQLite databases that are damaged, or may be so one day.
struct SqliteRecovery {
    // Copies a database while others go on with it. Gives the damage that it meets; then the copy of an
    // earlier time stays.
    static std::string Copy(const std::string& file, const std::string& to);

    // Runs the command, which takes the ID of a row, for all rows that can be read. False when there is none.
    // Not in a transaction: SQLite reads nothing more in one that has met damage.
    static bool ForEachRow(const Sqlite& database, const std::string& table, const std::string& command);
};
