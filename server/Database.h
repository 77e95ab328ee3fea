#pragma once

#include <memory>
#include <string>

#include "JsonResponse.h"

struct GameDB;

// The game's database, all tables of content/, as the game gets it. It is large, so its JSON is made only
// when the tables have changed.
class Database {
public:
    explicit Database(std::string tables) : tables(std::move(tables)) {}

    JsonResponse Fetch();
    // The tables as they are now. While one of them is damaged it stays as it was.
    const GameDB& Get();

private:
    void Update();

    std::string tables;  // the folder
    std::string hash;    // of the tables that were read last
    std::shared_ptr<GameDB> db;
    JsonResponse response;  // cached
};
