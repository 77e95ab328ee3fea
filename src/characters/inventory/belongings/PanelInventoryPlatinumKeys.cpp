#include "characters/inventory/belongings/PanelInventoryPlatinumKeys.h"

REGISTER_CLASS(PanelInventoryPlatinumKeys)

void PanelInventoryPlatinumKeys::UpdateUI() {}
