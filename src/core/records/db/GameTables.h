#pragma once

#include <memory>
#include <string>

struct GameDB;

// Puts the game's database together from its files in content/tables: one file a table, named like the member
// of GameDB. Throws an error that names file and line; a missing file is one, and a member that no row has.
std::shared_ptr<GameDB> ReadGameTables(const std::string& folder);
std::shared_ptr<GameDB> ReadGameTables();
