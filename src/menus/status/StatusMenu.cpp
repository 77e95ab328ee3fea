/*
 * Lets the small menu pop in when it is enabled, and keeps Close registered for the back key until
 * it is disabled.
 */
#include "menus/status/StatusMenu.h"

#include "menus/UIManager.h"
#include "platform/tween/Tween.h"

REGISTER_CLASS(StatusMenu)

void StatusMenu::OnEnable() {
    G::UI()->AddAndroidQueue({this, &StatusMenu::Close});
    // Starts a little too small, so that OutBack can overshoot 1 and settle there.
    object->SetLocalScale({0.92f, 0.92f, 1});
    ScaleTo(object, 1, 0.18_s).SetEase(Ease::OutBack);
}

void StatusMenu::OnDisable() {
    Tween::KillAll(object);
    if (UIManager* ui = G::UI()) ui->RemoveAndroidQueue({this, &StatusMenu::Close});
}
