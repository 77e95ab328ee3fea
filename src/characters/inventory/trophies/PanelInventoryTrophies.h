/*
 * Binds the shared page, row and category to this inventory's content: the classes add no
 * behaviour, only names for inherited parts.
 */
#pragma once

#include "characters/inventory/trophies/TrophyPage.h"

// The trophies as the older inventory shows them.
class PanelInventoryTrophies : public TrophyPage {
public:
    CLASS(PanelInventoryTrophies, TrophyPage)
    FIELDS(trophyIcon, trophyCoverButton, prefabTrophyItem, prefabTrophySortCat)
};

// Leaves out amountProgressBar, which TrophyRow skips when it is null.
class TrophyItem : public TrophyRow {
public:
    CLASS(TrophyItem, TrophyRow)
    FIELDS(trophyButton, trophyItemRT, trophyIcon, trophyCover, trophyName, trophyDesc)
};

class TrophySortCat : public TrophyCategory {
public:
    CLASS(TrophySortCat, TrophyCategory)
};
