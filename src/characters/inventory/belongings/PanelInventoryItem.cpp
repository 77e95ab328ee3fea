/*
 * Keeps one tile for each type and fills them all again on every Show.
 */
#include "characters/inventory/belongings/PanelInventoryItem.h"

#include "platform/object/Template.h"

REGISTER_CLASS(PanelInventoryItem)

void PanelInventoryItem::Show() {
    using enum PlatinumInventoryType;
    for (PlatinumInventoryType type : {REGULAR_KEY, PLATINUM_KEY, TIME_TRAVEL}) {
        // The types have to come in the order of their values, starting at 0, since a tile is
        // added at the end but found by type.
        if (size_t(type) == list.size()) list.push_back(Instantiate(prefabItem, itemContainer));
        list[size_t(type)]->Init(type);
    }
}
