#include "characters/portraits/PreviewAvatarExpressionStory.h"

#include "ui/framework/UIManager.h"

REGISTER_CLASS(PreviewAvatarExpressionStory)

void PreviewAvatarExpressionStory::Awake() {
    closeBtn->OnClick += {this, &PreviewAvatarExpressionStory::Hide};
}

void PreviewAvatarExpressionStory::Show(std::shared_ptr<Sprite> expressionSprite, int id) {
    if (!expressionSprite) return;
    characterID = id;
    avatar->sprite = expressionSprite;
    G::UI()->AddAndroidQueue({this, &PreviewAvatarExpressionStory::Hide});
    object->SetActive(true);
    zoom.Kill();
    previewTransform->SetLocalScale({0, 0, 1});
    zoom = ScaleTo(previewTransform, 1, 0.5_s).SetEase(Ease::InOutExpo);
}

void PreviewAvatarExpressionStory::Hide() {
    if (G::UI()->IsBlocked()) return;
    zoom.Kill();
    zoom = ScaleTo(previewTransform, 0, 0.5_s).SetEase(Ease::InOutExpo);
    zoom.OnComplete({this, &PreviewAvatarExpressionStory::HideFinish});
}

void PreviewAvatarExpressionStory::HideFinish() {
    object->SetActive(false);
}

void PreviewAvatarExpressionStory::OnDisable() {
    if (UIManager* ui = G::UI()) ui->RemoveAndroidQueue({this, &PreviewAvatarExpressionStory::Hide});
}
