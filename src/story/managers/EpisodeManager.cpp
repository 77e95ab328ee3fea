#include "story/managers/EpisodeManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"

REGISTER_CLASS(EpisodeManager)

EpisodeManager& G::Episode() {
    return EpisodeManager::Instance();
}

Engines EpisodeManager::Needs() {
    return {&G::GameDB()};
}

void EpisodeManager::SetUp() {
    Episodes.clear();
    for (const auto& row : G::GameDB().DB->Episodes) Episodes.push_back(std::make_unique<Episode>(row));
    currentEpisode = Episodes.empty() ? nullptr : Episodes.front().get();
}

Episode* EpisodeManager::GetEpisode(int id) const {
    return ListUtil::FindByID(Episodes, id);
}
