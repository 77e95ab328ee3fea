#pragma once

#include <memory>
#include <string>

struct FetchGameDBRequest;
struct GameDB;

// The game's database as the game gets it. It is large, so its JSON is made only when the tables have changed.
class Database {
public:
    explicit Database(std::string tables) : tables(std::move(tables)) {}

    std::string Fetch(const FetchGameDBRequest& request);  // the JSON of a FetchGameDBResponse
    // The tables as they are now. While one of them is damaged it stays as it was.
    const GameDB& Get();

private:
    std::string tables;  // the folder
    std::string seen;
    std::shared_ptr<GameDB> db;
    std::string head, whole;  // of the reply
};
