/*
 * Turns a press on an icon into a filter of the page's list. The press only tells the page, which
 * then calls UpdateSelectedCat on its categories, so old and new marks change together.
 */
#include "characters/inventory/trophies/TrophyCategory.h"

#include "backend/AssetBundleManager.h"
#include "characters/inventory/trophies/TrophyPage.h"
#include "menus/UIManager.h"

REGISTER_CLASS(TrophyCategory)

void TrophyCategory::Awake() {
    sortingButton->OnClick += {this, &TrophyCategory::OnSortClicked};
}

void TrophyCategory::Init(TrophyPage& itsPage, Inventory& icon) {
    page = &itsPage;
    id = icon.ID();
    inventoryIcon->sprite = G::AssetBundle()->GetSprite(icon.ImageName());
}

void TrophyCategory::UpdateSelectedCat(int selectedID) {
    isSelected = id == selectedID;
    selectedGO->SetActive(isSelected);
}

void TrophyCategory::OnSortClicked() {
    // The selected category ignores presses, so the list keeps its scroll position.
    if (!G::UI()->IsBlocked() && !isSelected && page) page->UpdateTrophyItemBasedOnCat(id);
}
