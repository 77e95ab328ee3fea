#pragma once

#include "accounts/news/NewsManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "support/PlayerGame.h"

// From now on these are all the news there are.
inline void PublishNews(const std::vector<NewsDB>& rows) {
    auto& table = G::GameDB().DB->News;
    table.clear();
    for (const NewsDB& row : rows) table.push_back(std::make_shared<NewsDB>(row));
    Rebuild(G::News());
}
