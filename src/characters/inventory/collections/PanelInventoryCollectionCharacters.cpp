/*
 * Shows the characters found for a search text as sorted tiles in a grid, or a notice when there
 * are none. Opening the page and typing both end in FindCharacter, but only typing is tracked.
 */
#include "characters/inventory/collections/PanelInventoryCollectionCharacters.h"

#include "accounts/TrackingManager.h"
#include "characters/CharacterManager.h"

REGISTER_CLASS(PanelInventoryCollectionCharacters)

void PanelInventoryCollectionCharacters::Awake() {
    inputTextFind->OnValueChanged += {this, &PanelInventoryCollectionCharacters::ChangedValueSearchBar};
}

// The story may have brought somebody since the last time.
void PanelInventoryCollectionCharacters::OnEnable() {
    FindCharacter(inputTextFind->GetText());
}

void PanelInventoryCollectionCharacters::ChangedValueSearchBar(std::string text) {
    FindCharacter(text);
    // Sent for each change of the text, not once per finished search.
    G::Tracking()->DoTrack("UICharacterSearch");
}

void PanelInventoryCollectionCharacters::FindCharacter(const std::string& text) {
    std::vector<Character*> found = G::Character().FindByStory(text);  // a copy: other screens search as well
    CharacterComparer().Sort(found);
    container->ShowAll(
        prefabCharacterItem, found,
        [](InventoryCollectionCharacterItem& tile, Character& character) { tile.Init(character); });
    // Set both ways, so the notice goes once a search finds somebody.
    noResultText->object->SetActive(found.empty());
}
