/*
 * Lists the trophies of one icon at a time and lets the player claim the selected one. UpdateUI
 * fills the categories and picks one; that fills the rows and selects the first, which sets the
 * large picture and its cover. Claiming works on the selection, so a row has to select itself
 * before it calls ClaimTrophy. Rows and categories are made on demand and then used again.
 */
#include "characters/inventory/trophies/TrophyPage.h"

#include <algorithm>

#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "menus/UIManager.h"
#include "platform/object/Template.h"
#include "platform/ui/UiTween.h"
#include "story/screens/FetchPicture.h"

REGISTER_CLASS(TrophyPage)

void TrophyPage::Awake() {
    trophyCoverButton->OnClick += {this, &TrophyPage::ClaimTrophy};
}

void TrophyPage::UpdateUI() {
    ShowCategories();
    // Comes before the early return, so the badge is renewed even without categories.
    refreshNotifBadge();
    if (catList.empty()) return;
    bool isKnown = std::ranges::any_of(
        catList, [&](const Ref<TrophyCategory>& category) { return category->ID() == selectedInvCatID; });
    UpdateTrophyItemBasedOnCat(isKnown ? selectedInvCatID : catList.front()->ID());
}

void TrophyPage::refreshNotifBadge() {
    auto isClaimable = [](const auto& trophy) { return trophy->IsClaimable(); };
    _notifBadge->SetValue(int(std::ranges::count_if(G::Trophy().Trophies, isClaimable)));
}

// The icon that the player has most of comes first.
void TrophyPage::ShowCategories() {
    std::vector<Inventory*> icons;
    for (const auto& icon : G::Inventory().Inventories) icons.push_back(icon.get());
    // Stable, so icons that compare as equal keep the order they have in the manager.
    std::ranges::stable_sort(icons, [order = InventoryComparer()](const Inventory* a, const Inventory* b) {
        return order.Compare(*a, *b) < 0;
    });
    for (size_t i = 0; i < icons.size(); ++i) {
        if (i == catList.size()) catList.push_back(Instantiate(prefabTrophySortCat, sortContainer));
        catList[i]->Init(*this, *icons[i]);
    }
}

void TrophyPage::UpdateTrophyItemBasedOnCat(int invID) {
    selectedInvCatID = invID;
    for (const Ref<TrophyCategory>& category : catList) category->UpdateSelectedCat(invID);

    size_t count = 0;
    for (const auto& trophy : G::Trophy().Trophies) {
        if (trophy->InventoryID() != invID) continue;
        // With 3 rows and 5 trophies, two rows are made here; with 2 trophies, the third row is
        // hidden below.
        if (count == list.size()) list.push_back(Instantiate(prefabTrophyItem, container));
        TrophyRow& row = *list[count++];
        row.object->SetActive(true);
        row.Init(*this, *trophy);
    }
    for (size_t i = count; i < list.size(); ++i) list[i]->object->SetActive(false);
    scroll->SetVerticalPosition(1);

    // If the icon has no trophies, nothing stays selected and ClaimTrophy returns early.
    selectedTrophyItem = nullptr;
    if (count > 0) UpdateTrophyItems(*list.front());
}

// ---- The large picture

void TrophyPage::UpdateTrophyItems(TrophyRow& row) {
    selectedTrophyItem = &row;
    FetchPicture(trophyIcon, row.trophy->ImageName(), loadingSG);
    // A fade left over from the last claim would go on to hide the cover of the trophy selected
    // now.
    fade.Kill();
    trophyCoverButton->object->SetActive(!row.trophy->Claimed());
    trophyCoverButton->GetComponent<Image>()->SetAlpha(1);
}

void TrophyPage::ClaimTrophy() {
    if (G::UI()->IsBlocked() || claiming.IsRunning() || !selectedTrophyItem || !selectedTrophyItem->trophy)
        return;
    if (!G::Trophy().ClaimTrophy(*selectedTrophyItem->trophy)) return;

    // An empty call one second from now serves as a lock: further claims are turned away while it
    // runs, even if another selection kills the fade.
    claiming = CallAfter(this, 1_s, {});
    refreshNotifBadge();
    selectedTrophyItem->ClaimTrophy();
    Instantiate(prefabClaimed, trophyIcon->object->Parent())->SetPosition(trophyIcon->object->Position());
    PunchScale(trophyIcon->object, {0.15f, 0.15f, 0}, 0.9_s, 4);
    SceneObject* cover = trophyCoverButton->object;
    fade = FadeTo(trophyCoverButton->GetComponent<Image>(), 0, 1_s).OnComplete([cover] {
        cover->SetActive(false);
    });
}
