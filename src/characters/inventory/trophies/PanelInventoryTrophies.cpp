#include "characters/inventory/trophies/PanelInventoryTrophies.h"

REGISTER_CLASS(PanelInventoryTrophies)

void PanelInventoryTrophies::UpdateUI() {}
