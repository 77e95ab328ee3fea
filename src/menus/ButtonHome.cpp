#include "menus/ButtonHome.h"

#include "menus/UIManager.h"

REGISTER_CLASS(ButtonHome)

void ButtonHome::OnEnable() {
    OnClick += {this, &ButtonHome::GoHome};
    G::UI()->UpdateAndroidBackButton({this, &ButtonHome::GoHome});
}

void ButtonHome::OnDisable() {
    OnClick -= {this, &ButtonHome::GoHome};
    // The next scene may have set its own action already.
    if (UIManager* ui = G::UI(); ui && ui->backButtonAction == Action{this, &ButtonHome::GoHome})
        ui->UpdateAndroidBackButton({});
}

void ButtonHome::GoHome() {
    if (!G::UI()->IsBlocked()) G::UI()->ChangeState(StateMenu::home);
}
