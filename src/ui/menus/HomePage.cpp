/*
 * Turns button names into page links once in Awake, and holds a place in the back key's queue only
 * while the page is enabled.
 */
#include "ui/menus/HomePage.h"

#include "platform/ui/Button.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(HomePage)

void HomePage::Awake() {
    Super::Awake();
    for (Button* button : object->GetComponentsInChildren<Button>(Inactive::Include)) {
        auto page = ParseEnumExactly<PanelMenuType>(button->object->name);
        // A button whose name is no PanelMenuType stays without a link.
        if (page) button->OnClick += {this, [this, page] { GotoPanel(*page); }};
    }
}

void HomePage::OnEnable() {
    G::UI()->AddAndroidQueue({this, &HomePage::GoHome});
}

void HomePage::OnDisable() {
    if (UIManager* ui = G::UI()) ui->RemoveAndroidQueue({this, &HomePage::GoHome});
}
