#pragma once

#include "characters/inventory/belongings/ConversionAffinityItem.h"

// The icons that the player has collected.
class PanelInventoryConversionAffinityIcons : public Component {
public:
    CLASS(PanelInventoryConversionAffinityIcons, Component)
    FIELDS(container, prefabConversionAffinityItem)

    void Init();  // whenever the page appears

    Ref<SceneObject> container;
    Ref<ConversionAffinityItem> prefabConversionAffinityItem;

protected:
    void OnEnable() override { Init(); }

private:
    std::vector<Ref<ConversionAffinityItem>> items;  // in the order of the database
};
