#include "hidden_object/meta/DroneManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "hidden_object/meta/AbilityManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(DroneManager)

DroneManager& G::DroneManager() {
    return ::DroneManager::Instance();
}

Engines DroneManager::Needs() {
    return {&G::AbilityManager()};
}

void DroneManager::Begin() {
    for (const auto& row : G::GameDB().DB->Drones) {
        if (GetDrone(row->ID)) continue;
        _drones.push_back(std::make_unique<DroneData>(row));
        _drones.back()->Init();
    }
}

DroneData* DroneManager::GetDrone(int id) const {
    return ListUtil::FindByID(_drones, id);
}

DroneData* DroneManager::GetSelectedDrone() const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    DroneData* drone = chapter ? GetDrone(chapter->CurrentDroneId()) : nullptr;
    if (drone) drone->FollowLevel();
    return drone;
}
