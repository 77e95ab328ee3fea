/*
 * Keeps a card for each entry of All(), remembers which one is selected, and filters them by name.
 * Subclasses supply the entries and the place in the save that Assign writes to. Show adds cards
 * for new entries, refreshes them all, finds the selection again and applies the search text, in
 * that order.
 */
#include "characters/inventory/collections/PanelInventoryCollectionCards.h"

#include "core/util/Helper.h"
#include "platform/object/Template.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(PanelInventoryCollectionCards)

void PanelInventoryCollectionCards::Awake() {
    inputTextFind->OnValueChanged += {this, &PanelInventoryCollectionCards::Find};
}

// ---- The cards

void PanelInventoryCollectionCards::Show() {
    AddMissing();
    // Must precede the search for the selected card: a new card says it is unavailable until its
    // first UpdateUI.
    for (CollectionCommanderDroneItem* item : listItems) item->UpdateUI();
    auto isSelected = [](auto& item) { return item->IsAvailable() && item->Who().IsSelected(); };
    auto selected = std::ranges::find_if(listItems, isSelected);
    Select(selected == listItems.end() ? nullptr : selected->Get());
    Find(inputTextFind->GetText());
}

void PanelInventoryCollectionCards::AddMissing() {
    for (const Entry& entry : All()) {
        // Cards are told apart by the address of whom they show, so showing the page again makes
        // no duplicates.
        if (std::ranges::any_of(listItems, [&](auto& item) { return &item->Who() == entry.who; })) continue;
        CollectionCommanderDroneItem* item = Instantiate(prefabCollectionCommanderDroneItem.Get(), container);
        listItems.push_back(item);
        item->Init(*this, *entry.who, entry.name);
    }
}

void PanelInventoryCollectionCards::Assign(CollectionCommanderDroneItem& item) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || &item == selectedItem) return;
    AssignedID(*chapter) = item.Who().ID();
    Select(&item);
}

void PanelInventoryCollectionCards::Select(CollectionCommanderDroneItem* item) {
    // The old card is released first, so that selecting the same card again leaves it selected.
    if (selectedItem) selectedItem->SetSelected(false);
    selectedItem = item;
    if (item) item->SetSelected(true);
}

// ---- Searching

static bool Matches(const std::string& text, const std::string& name) {
    // Found anywhere in the name. An empty text is found in every name, so it shows all cards.
    if (name.find(text) != name.npos) return true;
    int length = int(Utf8::Length(text));
    // Otherwise only the start of the name counts, cut to the length of the text. Four letters
    // allow 4 / 4 + 1 = 2 edits: "alxe" against "alex" needs 2 and matches.
    return Helper::LevenshteinDistance(Utf8::Cut(name, 0, size_t(length)), text) <= length / 4 + 1;
}

void PanelInventoryCollectionCards::Find(std::string text) {
    bool isAnyShown = false;
    for (CollectionCommanderDroneItem* item : listItems) {
        bool isShown = Matches(Utf8::ToLower(text), Utf8::ToLower(item->Name()));
        item->object->SetActive(isShown);
        isAnyShown |= isShown;
    }
    noResultText->object->SetActive(!isAnyShown);
}
