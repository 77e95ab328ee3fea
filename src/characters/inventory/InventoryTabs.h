#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// Buttons that each lead to a page of the inventory: one of them is open. A button shows its child "selected"
// then, and "notSelected" otherwise.
class InventoryTabs : public Component {
public:
    CLASS(InventoryTabs, Component)
    FIELDS(buttons, pages, selectedTextColor, notSelectedTextColor)

    void Open(int tab);
    int current = -1;      // none was opened yet
    Event<int> OnPressed;  // also that of the open page

    std::vector<Ref<Button>> buttons;
    std::vector<Ref<SceneObject>> pages;
    Color selectedTextColor, notSelectedTextColor;

protected:
    void Awake() override;
};
