#include "menus/ClosedByBackKey.h"

#include "menus/UIManager.h"

REGISTER_CLASS(ClosedByBackKey)

void ClosedByBackKey::OnEnable() {
    G::UI()->AddAndroidQueue({this, &ClosedByBackKey::Close});
}

void ClosedByBackKey::OnDisable() {
    if (UIManager* ui = G::UI()) ui->RemoveAndroidQueue({this, &ClosedByBackKey::Close});
}
