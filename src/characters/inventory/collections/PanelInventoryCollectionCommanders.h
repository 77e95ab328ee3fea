/*
 * Adapts the page of cards to commanders through four overrides; showing, searching and selecting
 * are inherited.
 */
#pragma once

#include "characters/inventory/collections/PanelInventoryCollectionCards.h"

// All commanders, one of whom is assigned to the chapter.
class PanelInventoryCollectionCommanders : public PanelInventoryCollectionCards {
public:
    CLASS(PanelInventoryCollectionCommanders, PanelInventoryCollectionCards)

    std::string AssignText() const override { return "Assign as Commander"; }
    std::string AssignedText() const override { return "Assigned Commander"; }

protected:
    std::vector<Entry> All() const override;
    // The base class writes through this reference, so it must not refer to a temporary.
    int& AssignedID(const Chapter& chapter) const override;
};
