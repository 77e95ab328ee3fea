/*
 * While this is enabled, its closing action is on the back key's stack and the tap ground is
 * active. Closing merely deactivates the object; OnDisable undoes both.
 */
#include "menus/ClosedByBackKey.h"

#include "menus/UIManager.h"

REGISTER_CLASS(TapGround)
REGISTER_CLASS(ClosedByBackKey)

void ClosedByBackKey::Awake() {
    if (beside) beside->OnTap += {this, &ClosedByBackKey::Close};
}

void ClosedByBackKey::OnEnable() {
    if (beside) beside->object->SetActive(true);
    G::UI()->AddAndroidQueue({this, &ClosedByBackKey::Close});
}

void ClosedByBackKey::OnDisable() {
    if (beside) beside->object->SetActive(false);
    if (UIManager* ui = G::UI()) ui->RemoveAndroidQueue({this, &ClosedByBackKey::Close});
}
