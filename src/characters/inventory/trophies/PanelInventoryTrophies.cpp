/*
 * Registers the page, row and category classes, which inherit their behaviour.
 */
#include "characters/inventory/trophies/PanelInventoryTrophies.h"

REGISTER_CLASS(PanelInventoryTrophies)
REGISTER_CLASS(TrophyItem)
REGISTER_CLASS(TrophySortCat)
