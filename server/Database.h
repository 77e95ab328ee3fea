#pragma once

#include <memory>
#include <string>

#include "JsonResponse.h"

struct GameDB;

// The game's database, all tables of content/, as the game gets it. It is large, so its JSON is made only
// when the tables have changed.
class Database {
public:
    // `lastGood`: a file for the tables as they were when all were whole, for the next start.
    Database(std::string tables, std::string lastGood)
        : tables(std::move(tables)), lastGood(std::move(lastGood)) {}

    JsonResponse Fetch();
    // The tables as they are now. While one of them is damaged or missing, all stay as they were.
    const GameDB& Get();

private:
    void Update();
    void Take(std::shared_ptr<GameDB> latest);

    std::string tables;  // the folder
    std::string lastGood;
    std::string hash;  // of the tables that were read last
    std::shared_ptr<GameDB> db;
    JsonResponse response;  // cached
};
