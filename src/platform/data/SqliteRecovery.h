#pragma once

#include <string>

class Sqlite;

// For SQLite databases that are damaged, or may be so one day.
struct SqliteRecovery {
    // Runs the command, which takes the ID of a row, for all rows that can be read. False when there is none.
    // Not in a transaction: SQLite reads nothing more in one that has met damage.
    static bool ForEachRow(const Sqlite& database, const std::string& table, const std::string& command);
};
