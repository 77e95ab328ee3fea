/*
 * Adapts the page of cards to drones; the base class does the rest.
 */
#pragma once

#include "characters/inventory/collections/PanelInventoryCollectionCards.h"

// All drones, one of which is assigned to the chapter.
class PanelInventoryCollectionDrones : public PanelInventoryCollectionCards {
public:
    CLASS(PanelInventoryCollectionDrones, PanelInventoryCollectionCards)

    std::string AssignText() const override { return "Assign as Drone"; }
    std::string AssignedText() const override { return "Assigned Drone"; }

protected:
    // Built anew at each call; the base class asks whenever the page is shown.
    std::vector<Entry> All() const override;
    int& AssignedID(const Chapter& chapter) const override;
};
