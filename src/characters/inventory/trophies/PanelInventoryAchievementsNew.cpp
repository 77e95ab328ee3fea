/*
 * Registers the achievements page, which takes its behaviour from TrophyPage.
 */
#include "characters/inventory/trophies/PanelInventoryAchievementsNew.h"

REGISTER_CLASS(PanelInventoryAchievementsNew)

void PanelInventoryAchievementsNew::UpdateUI() {}
