/*
 * Zooms a picture in to open it and out to close it. The object stays active until the closing
 * zoom ends; deactivating it then leads to OnDisable, which resets the closing state and gives up
 * the back key.
 */
#include "characters/portraits/PreviewAvatarExpression.h"

#include "menus/UIManager.h"

REGISTER_CLASS(PreviewAvatarExpression)

void PreviewAvatarExpression::Awake() {
    closeBtn->OnClick += {this, &PreviewAvatarExpression::Hide};
}

void PreviewAvatarExpression::Show(std::shared_ptr<Sprite> expression) {
    if (!expression) return;
    avatar->sprite = expression;
    isAnimating = false;
    object->SetActive(true);
    G::UI()->AddAndroidQueue({this, &PreviewAvatarExpression::Hide});
    // This also stops a closing zoom, whose end would otherwise hide the picture just shown.
    zoom.Kill();
    previewTransform->SetLocalScale({0, 0, 1});
    zoom = ScaleTo(previewTransform, 1, 0.5_s).SetEase(Ease::InOutExpo);
}

bool PreviewAvatarExpression::AcceptsInput() const {
    return !isAnimating && !G::UI()->IsBlocked();
}

void PreviewAvatarExpression::Hide() {
    if (!AcceptsInput()) return;
    // Set before the zoom starts, so that AcceptsInput refuses a second tap or back key during it.
    isAnimating = true;
    zoom.Kill();
    zoom = ScaleTo(previewTransform, 0, 0.5_s).SetEase(Ease::InOutExpo);
    zoom.OnComplete({this, &PreviewAvatarExpression::OnHideAnimationComplete});
}

void PreviewAvatarExpression::OnHideAnimationComplete() {
    object->SetActive(false);
}

// Also when the screen below closes first.
void PreviewAvatarExpression::OnDisable() {
    zoom.Kill();
    isAnimating = false;
    if (UIManager* ui = G::UI()) ui->RemoveAndroidQueue({this, &PreviewAvatarExpression::Hide});
}
