#include "story/managers/EpisodeManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"

REGISTER_CLASS(EpisodeManager)

EpisodeManager& G::Episode() {
    return EpisodeManager::Instance();
}

void EpisodeManager::PreInit() {
    Super::PreInit();
    WaitFor({&G::GameDB()});
}

void EpisodeManager::InitializeEngine() {
    if (!CanInitialize()) return;
    Episodes.clear();
    for (const auto& row : G::GameDB().DB->Episodes) Episodes.push_back(std::make_unique<Episode>(row));
    currentEpisode = Episodes.empty() ? nullptr : Episodes.front().get();
    Super::InitializeEngine();
}

Episode* EpisodeManager::GetEpisode(int id) const {
    return ListUtil::FindByID(Episodes, id);
}
