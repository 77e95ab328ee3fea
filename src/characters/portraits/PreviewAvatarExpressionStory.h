#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Button.h"

// A portrait of the story, seen large. A tap or the back key closes it.
class PreviewAvatarExpressionStory : public Component {
public:
    CLASS(PreviewAvatarExpressionStory, Component)
    FIELDS(avatar, previewTransform, closeBtn)

    void Show(std::shared_ptr<Sprite> expressionSprite, int characterID);
    void Hide();

    Ref<Image> avatar;
    Ref<SceneObject> previewTransform;  // grows
    Ref<Button> closeBtn;               // all over the screen
    int characterID = 0;

protected:
    void Awake() override;
    void OnDisable() override;

private:
    void HideFinish();

    Tween zoom;
};
