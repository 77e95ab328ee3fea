/*
 * Puts a localized note on the panel and adds rows on request. A new row comes back unfilled, for
 * the caller to init.
 */
#include "characters/inventory/trophies/PanelInventoryAchievements.h"

#include "platform/object/Template.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(PanelInventoryAchievements)

void PanelInventoryAchievements::UpdateUI() {
    textNotification->SetText(G::Localization().GetValue("ButtonStory_ComingSoon"));
}

AchievementItem* PanelInventoryAchievements::AddAchievementItem() {
    return Instantiate(prefabAchievementItem, container);
}
