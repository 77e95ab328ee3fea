#include "characters/inventory/collections/PanelInventoryCollectionCharacters.h"

#include "accounts/TrackingManager.h"
#include "characters/CharacterManager.h"

REGISTER_CLASS(PanelInventoryCollectionCharacters)

void PanelInventoryCollectionCharacters::Awake() {
    container->SetUp<InventoryCollectionCharacterItem>(
        prefabCharacterItem,
        [this](InventoryCollectionCharacterItem& tile, int place) { tile.Init(*shown[size_t(place)]); });
    inputTextFind->OnValueChanged += {this, &PanelInventoryCollectionCharacters::ChangedValueSearchBar};
}

// The story may have brought somebody since the last time.
void PanelInventoryCollectionCharacters::OnEnable() {
    FindCharacter(inputTextFind->GetText());
}

void PanelInventoryCollectionCharacters::ChangedValueSearchBar(std::string text) {
    FindCharacter(text);
    G::Tracking()->DoTrack("UICharacterSearch");
}

void PanelInventoryCollectionCharacters::FindCharacter(const std::string& text) {
    std::vector<Character*> found = G::Character().FindByStory(text);  // a copy: other screens search as well
    CharacterComparer().Sort(found);
    noResultText->object->SetActive(found.empty());
    UpdateGallery(std::move(found));
}

void PanelInventoryCollectionCharacters::UpdateGallery(std::vector<Character*> characters) {
    shown = std::move(characters);
    container->Show(int(shown.size()));
}
