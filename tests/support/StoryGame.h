#pragma once

#include <string>
#include <vector>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"
#include "support/TestGame.h"

// The engines of the story alone, with a small one that the test writes: rows into `db`, then Begin.
class StoryGame : public TestGame {
public:
    static constexpr int First = 1010101, Second = 1010102;

    StoryGame();

    GameDB& db;
    template <class Row>
    void Add(Table<Row>& table, Row row) {
        table.push_back(std::make_shared<Row>(std::move(row)));
    }
    // Chapters of an episode, each with `parts` sub-chapters numbered from 1.
    void AddEpisode(int id, std::vector<int> chapters, int parts = 2);

    void Begin();  // again after a change of rows: the next start of the same game

    Chapter* At(int id) const { return G::Chapter().GetChapter(id); }
    UserData& User() const { return *G::Data().UserData; }
};
