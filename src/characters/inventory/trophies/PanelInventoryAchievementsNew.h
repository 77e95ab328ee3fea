#pragma once

#include "characters/inventory/trophies/TrophyPage.h"

// The trophies as the inventory shows them, under the name of achievements. So does its content call their
// parts, which is why the fields are named one by one here.
class PanelInventoryAchievementsNew : public TrophyPage {
public:
    CLASS(PanelInventoryAchievementsNew, TrophyPage)

    template <class Visitor>
    void VisitFields(Visitor&& visit) {
        visit(
            "achievementIcon, achievementCoverButton, prefabAchievementNewItem, prefabAchievementNewSortCat",
            trophyIcon, trophyCoverButton, prefabTrophyItem, prefabTrophySortCat);
    }
};

class AchievementsNewItem : public TrophyRow {
public:
    CLASS(AchievementsNewItem, TrophyRow)

    template <class Visitor>
    void VisitFields(Visitor&& visit) {
        visit(
            "achievementButton, achievementItemRT, achievementIcon, achievementCover, achievementName, "
            "achievementDesc, amountProgressBar",
            trophyButton, trophyItemRT, trophyIcon, trophyCover, trophyName, trophyDesc, amountProgressBar);
    }
};

class AchievementsNewSortCat : public TrophyCategory {
public:
    CLASS(AchievementsNewSortCat, TrophyCategory)
};
