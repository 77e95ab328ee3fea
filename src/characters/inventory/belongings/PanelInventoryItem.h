#pragma once

#include "characters/inventory/belongings/PlatinumInventoryItem.h"

// Keys and time travel that the player owns.
class PanelInventoryItem : public Component {
public:
    CLASS(PanelInventoryItem, Component)
    FIELDS(prefabItem, itemContainer)

    void Show();  // also whenever the page appears

    Ref<PlatinumInventoryItem> prefabItem;
    Ref<SceneObject> itemContainer;

protected:
    void OnEnable() override { Show(); }

private:
    std::vector<Ref<PlatinumInventoryItem>> list;  // by PlatinumInventoryType
};
