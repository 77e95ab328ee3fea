/*
 * Shows an icon's picture and its amount without decimals, and can be filled again when the amount
 * changes.
 */
#include "characters/inventory/belongings/ConversionAffinityItem.h"

#include "backend/AssetBundleManager.h"
#include "platform/text/Format.h"

REGISTER_CLASS(ConversionAffinityItem)

void ConversionAffinityItem::Init(Inventory& icon) {
    convertFromIcon->sprite = G::AssetBundle()->GetSprite(icon.ImageName());
    convertFromAmountText->SetText(FormatNumber(icon.Value(), "f0"));
}
