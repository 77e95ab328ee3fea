#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Button.h"

// A portrait, seen large. A tap or the back key closes it.
class PreviewAvatarExpression : public Component {
public:
    CLASS(PreviewAvatarExpression, Component)
    FIELDS(avatar, previewTransform, closeBtn)

    void Show(std::shared_ptr<Sprite> expression);
    void Hide();  // refused while a tutorial runs

    Ref<Image> avatar;
    Ref<SceneObject> previewTransform;  // grows
    Ref<Button> closeBtn;               // all over the screen
    bool isAnimating = false;           // closes

protected:
    void Awake() override;
    void OnDisable() override;
    bool AcceptsInput() const;  // neither closes nor is a tutorial on top

private:
    void OnHideAnimationComplete();

    Tween zoom;
};
