/*
 * Fills one row with the name, icon and present amount of a kind of item, all looked up in a table
 * by the enum's value.
 */
#include "characters/inventory/belongings/PlatinumInventoryItem.h"

#include "backend/AssetBundleManager.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "platform/text/Format.h"

REGISTER_CLASS(PlatinumInventoryItem)

static double TimeTravels() {
    // Only the front item of the list is counted; an empty list gives 0.
    const std::vector<ActiveItem*>& items = G::ActiveItem().TimeTravel.Items;
    return items.empty() ? 0 : items.front()->NumOfItem();
}

// The quantities are functions, so each Init reads the amount of that moment.
static const struct {
    const char *name, *icon;
    double (*quantity)();
} kinds[] = {
    // in the order of PlatinumInventoryType
    {"Regular Key", "item_key", [] { return G::Player().Key(); }},
    {"Platinum Key", "item_platinum_key", [] { return G::Player().PlatinumKey(); }},
    {"Time Travel", "item_time_travel", TimeTravels},
};

void PlatinumInventoryItem::Init(PlatinumInventoryType type) {
    itemName->SetText(kinds[int(type)].name);
    itemIcon->sprite = G::AssetBundle()->GetSprite(kinds[int(type)].icon);
    itemQuantity->SetText(FormatNumber(kinds[int(type)].quantity(), "f0"));
}
