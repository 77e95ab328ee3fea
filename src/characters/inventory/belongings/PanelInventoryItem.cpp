#include "characters/inventory/belongings/PanelInventoryItem.h"

REGISTER_CLASS(PanelInventoryItem)

void PanelInventoryItem::Show() {}
