/*
 * Reports presses by index and leaves it to the listener to call Open, which is what really
 * switches the tab.
 */
#include "characters/inventory/InventoryTabs.h"

REGISTER_CLASS(InventoryTabs)

void InventoryTabs::Awake() {
    for (size_t i = 0; i < buttons.size(); ++i)
        buttons[i]->OnClick += {this, [this, i] { OnPressed(int(i)); }};
}

void InventoryTabs::Open(int tab) {
    current = tab;
    for (size_t i = 0; i < buttons.size(); ++i) {
        bool isOpen = int(i) == tab;
        SceneObject& button = *buttons[i]->object;
        button.Find("selected")->SetActive(isOpen);
        button.Find("notSelected")->SetActive(!isOpen);
        button.Find("label")->GetComponent<Text>()->color = isOpen ? selectedTextColor : notSelectedTextColor;
        // Needs a page for each button, in the same order. An index that no button has closes them
        // all.
        pages[i]->SetActive(isOpen);
    }
}
