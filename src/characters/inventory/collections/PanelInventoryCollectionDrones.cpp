/*
 * Supplies the page of cards with the drones and the save field for the chosen one.
 */
#include "characters/inventory/collections/PanelInventoryCollectionDrones.h"

#include "hidden_object/meta/DroneManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(PanelInventoryCollectionDrones)

std::vector<PanelInventoryCollectionCards::Entry> PanelInventoryCollectionDrones::All() const {
    std::vector<Entry> all;
    // Drones carry their own names, so none is left out here.
    for (const auto& drone : G::DroneManager().GetAllDrone()) all.push_back({drone.get(), drone->Name()});
    return all;
}

int& PanelInventoryCollectionDrones::AssignedID(const Chapter& chapter) const {
    return chapter.Save().CurrentDroneId;
}
