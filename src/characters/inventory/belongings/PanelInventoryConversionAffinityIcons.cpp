/*
 * Fills one tile for each icon whenever the page is enabled. Tiles are created when first needed
 * and then reused, so reopening adds no duplicates.
 */
#include "characters/inventory/belongings/PanelInventoryConversionAffinityIcons.h"

#include "characters/InventoryManager.h"
#include "platform/object/Template.h"

REGISTER_CLASS(PanelInventoryConversionAffinityIcons)

void PanelInventoryConversionAffinityIcons::Init() {
    const auto& icons = G::Inventory().Inventories;
    for (size_t i = 0; i < icons.size(); ++i) {
        if (i == items.size()) items.push_back(Instantiate(prefabConversionAffinityItem, container));
        items[i]->Init(*icons[i]);
    }
}
