/*
 * While enabled, the button leads home by a press and as the scene's own back action, except
 * during a tutorial.
 */
#include "menus/ButtonHome.h"

#include "menus/UIManager.h"

REGISTER_CLASS(ButtonHome)

void ButtonHome::OnEnable() {
    OnClick += {this, &ButtonHome::GoHome};
    G::UI()->UpdateAndroidBackButton({this, &ButtonHome::GoHome});
}

void ButtonHome::OnDisable() {
    OnClick -= {this, &ButtonHome::GoHome};
    // The manager may be gone already when the game quits.
    if (UIManager* ui = G::UI()) ui->RemoveAndroidBackButton({this, &ButtonHome::GoHome});
}

void ButtonHome::GoHome() {
    if (!G::UI()->IsBlocked()) G::UI()->ChangeState(StateMenu::home);
}
