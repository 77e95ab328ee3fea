/*
 * A page with a search field and a grid of character tiles, where each search replaces what the
 * grid shows.
 */
#pragma once

#include "characters/inventory/collections/InventoryCollectionCharacterItem.h"
#include "platform/ui/InputField.h"
#include "ui/widgets/VirtualizedGrid.h"

// Whom the player has met in this story, by name.
class PanelInventoryCollectionCharacters : public Component {
public:
    CLASS(PanelInventoryCollectionCharacters, Component)
    FIELDS(noResultText, inputTextFind, container, prefabCharacterItem)

    void FindCharacter(const std::string& text);

    Ref<Text> noResultText;
    Ref<InputField> inputTextFind;
    // Makes its tiles from the prefab below; the page keeps no list of its own.
    Ref<VirtualizedGrid> container;
    Ref<InventoryCollectionCharacterItem> prefabCharacterItem;

protected:
    void Awake() override;
    // Searches again with the text still in the field.
    void OnEnable() override;

private:
    void ChangedValueSearchBar(std::string text);
};
