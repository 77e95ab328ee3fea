#include "characters/inventory/trophies/PanelInventoryAchievements.h"

REGISTER_CLASS(PanelInventoryAchievements)

void PanelInventoryAchievements::UpdateUI() {}
