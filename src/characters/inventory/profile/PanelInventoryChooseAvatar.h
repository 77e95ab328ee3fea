#pragma once

#include "characters/inventory/profile/AvatarChooseExpressionItem.h"
#include "menus/popups/UIPopup.h"
#include "ui/widgets/VirtualizedGrid.h"

class Character;

// All portraits of somebody that the player has seen, to buy and to choose as the avatar. A popup within the
// inventory, so that the amounts stay in sight.
class PanelInventoryChooseAvatar : public UIPopup {
public:
    CLASS(PanelInventoryChooseAvatar, UIPopup)
    FIELDS(charNameText, container, itemPrefab)

    using UIPopup::Show;
    void Show(Character& character, bool isCommander);
    void UpdateAllAvatarStateItems();

    Ref<Text> charNameText;
    Ref<VirtualizedGrid> container;
    Ref<AvatarChooseExpressionItem> itemPrefab;
};
