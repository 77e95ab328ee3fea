#pragma once

#include <memory>
#include <string>

struct OnlineConfigDB;

// What the game's database says about its online features.
class OnlineConfig {
public:
    explicit OnlineConfig(std::shared_ptr<const OnlineConfigDB> db);

    double AdsMaxVivuzivRequired() const;          // ads are for players who hold less
    int AdsNumOfChapterCompletedRequired() const;  // and come after each so many chapters
    const std::string& TapfiliateURL() const;      // where players join the affiliates

private:
    std::shared_ptr<const OnlineConfigDB> db;
};
