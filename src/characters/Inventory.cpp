/*
 * Joins an icon's database row to the player's save for the same ID; texts and colour are read
 * from the row at each call.
 */
#include "characters/Inventory.h"

#include "core/util/GameColors.h"
#include "ui/localization/LocalizationManager.h"

// The save is looked up through the member, as the parameter is already moved from; row must stay
// declared before save.
Inventory::Inventory(std::shared_ptr<const InventoryDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetInventorySave(row->Id)) {}

std::string Inventory::Name() const {
    return G::Localization().GetValue(row->Name);
}

Color Inventory::InvColor() const {
    return GameColors::ColorFromContent(ColorHex());
}

void Inventory::OnBuy() {
    CDebug::Log("[Inventory].OnBuy : ", *this);
}

std::string Inventory::ToString() const {
    return "Inventory ###########\nInventoryDB : " + ::ToString(*row) +
           "\nInventorySave : " + ::ToString(*save);
}
