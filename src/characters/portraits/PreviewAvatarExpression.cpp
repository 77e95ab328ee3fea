#include "characters/portraits/PreviewAvatarExpression.h"

#include "ui/framework/UIManager.h"

REGISTER_CLASS(PreviewAvatarExpression)

void PreviewAvatarExpression::Awake() {
    closeBtn->OnClick += {this, &PreviewAvatarExpression::Hide};
}

void PreviewAvatarExpression::Show(std::shared_ptr<Sprite> expression) {
    if (!expression) return;
    avatar->sprite = expression;
    G::UI()->AddAndroidQueue({this, &PreviewAvatarExpression::Hide});
    object->SetActive(true);
    zoom.Kill();
    previewTransform->SetLocalScale({0, 0, 1});
    zoom = ScaleTo(previewTransform, 1, 0.5_s).SetEase(Ease::InOutExpo);
}

void PreviewAvatarExpression::Hide() {
    if (G::UI()->IsBlocked()) return;
    zoom.Kill();
    zoom = ScaleTo(previewTransform, 0, 0.5_s).SetEase(Ease::InOutExpo);
    zoom.OnComplete({this, &PreviewAvatarExpression::HideFinish});
}

void PreviewAvatarExpression::HideFinish() {
    object->SetActive(false);
}

void PreviewAvatarExpression::OnDisable() {
    if (UIManager* ui = G::UI()) ui->RemoveAndroidQueue({this, &PreviewAvatarExpression::Hide});
}
