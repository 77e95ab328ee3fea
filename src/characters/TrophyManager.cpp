#include "characters/TrophyManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(TrophyManager)

TrophyManager& G::Trophy() {
    return TrophyManager::Instance();
}

// Those whose values trophies watch: one that cannot be read yet would lock its trophy again.
Engines TrophyManager::Dependencies() {
    return {&G::Player(), &G::Statistic(), &G::Chapter()};
}

// A save holds what is reached together with its rewards, also the last one before the game ends: what was
// reached without them when the game starts brings none.
void TrophyManager::PreInit() {
    Super::PreInit();
    G::Data().OnSaving += {this, [this] {
                               if (Initialized()) UpdateEngine();
                           }};
}

void TrophyManager::SetUp() {
    Trophies.clear();
    for (const std::shared_ptr<TrophyDB>& row : G::GameDB().DB->Trophies)
        Trophies.push_back(std::make_unique<::Trophy>(row));
    CDebug::LogWarning("Trophies[", Trophies.size(), "] ##########\n");
    // Not at the end of a pause: what the time away has brought earns its trophy.
    for (const auto& trophy : Trophies) trophy->Begin();
}

::Trophy* TrophyManager::GetTrophy(int id) const {
    return ListUtil::FindByID(Trophies, id);
}

void TrophyManager::UpdateEngine() {
    for (const auto& trophy : Trophies) {
        if (trophy->Unlocked()) continue;
        int former = trophy->CurrentValue();
        trophy->Update();
        if (trophy->Unlocked()) {
            CDebug::Log("TrophyManager.onTrophyUnlocked(", *trophy, ")");
            OnTrophyUnlocked(*trophy);
            OnFetchReward(*trophy);
        } else if (trophy->CurrentValue() != former) {
            CDebug::Log("TrophyManager.onTrophyUpdated(", *trophy, ")");
            OnTrophyUpdated(*trophy);
        }
    }
}

bool TrophyManager::ClaimTrophy(::Trophy& trophy) {
    if (!trophy.ClaimTrophy()) return false;
    OnTrophyClaimed(trophy);
    return true;
}
