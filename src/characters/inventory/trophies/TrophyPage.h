#pragma once

#include "characters/inventory/trophies/TrophyCategory.h"
#include "characters/inventory/trophies/TrophyRow.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/NotifBadge.h"

// The player's trophies, by the icon that they are about, and a large picture of the selected one. It lies
// under a cover until the player claims the trophy by a press on the cover or the row.
//
// Both inventories have such a page. What differs are the names that content knows its parts by, and what
// their templates make of it.
class TrophyPage : public Component {
public:
    CLASS(TrophyPage, Component)
    FIELDS(loadingSG, prefabClaimed, scroll, container, sortContainer, _notifBadge)

    void UpdateUI();           // also whenever the page appears
    void refreshNotifBadge();  // works on hidden pages, too
    void UpdateTrophyItemBasedOnCat(int invID);
    void UpdateTrophyItems(TrophyRow& row);  // selects it
    void ClaimTrophy();                      // the selected one, when it can be claimed

protected:
    void Awake() override;
    void OnEnable() override { UpdateUI(); }

    Ref<Image> trophyIcon;
    Ref<SceneObject> loadingSG;      // until the large picture is there
    Ref<Button> trophyCoverButton;   // over it
    Ref<SceneObject> prefabClaimed;  // bursts out from under the cover
    Ref<ScrollView> scroll;
    Ref<SceneObject> container, sortContainer;  // of the rows, of the categories
    Ref<TrophyRow> prefabTrophyItem;
    Ref<TrophyCategory> prefabTrophySortCat;
    Ref<NotifBadge> _notifBadge;  // how many can be claimed

private:
    void ShowCategories();

    std::vector<Ref<TrophyRow>> list;
    std::vector<Ref<TrophyCategory>> catList;
    int selectedInvCatID = 1;  // stays as the player has left it
    Ref<TrophyRow> selectedTrophyItem;
    Tween fade;      // of the cover
    Tween claiming;  // runs on when another row is selected meanwhile
};
