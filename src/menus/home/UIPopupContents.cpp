/*
 * Opens whatever a tapped button is named after: the name of its object must exactly match a value
 * of PanelMenuType or StateMenu.
 */
#include "menus/home/UIPopupContents.h"

#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "platform/ui/Button.h"

REGISTER_CLASS(UIPopupContents)

void UIPopupContents::Awake() {
    Super::Awake();
    // Inactive buttons are bound too, so one that is switched on later works.
    for (Button* button : object->GetComponentsInChildren<Button>(Inactive::Include))
        button->OnClick += {this, [this, button] { Open(button->object->name); }};
}

void UIPopupContents::Open(const std::string& name) {
    auto page = ParseEnumExactly<PanelMenuType>(name);
    auto state = ParseEnumExactly<StateMenu>(name);
    // Checked before Hide, so a button with any other name leaves the popup open.
    if (!AcceptsInput() || (!page && !state)) return;
    Hide();
    G::UI()->isStoryMode = true;  // also when the player comes from the levels
    if (page) GoToPage(*page);
    if (state) G::UI()->ChangeState(*state);
}
