#pragma once

#include "menus/tutorial/TutorialData.h"
#include "platform/tween/Animator.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"

// An arrow of a tutorial step. Its tip is its pivot, and its picture points to the lower right.
class ArrowTutorial : public Component {
public:
    CLASS(ArrowTutorial, Component)
    FIELDS(imageArrow, animator, canvasGroup)

    void Init(const StructArrow& arrow);     // shows it at its target
    void MoveTo(const SceneObject& target);  // and back, again and again

    StructArrow arrowData{nullptr};  // it follows its target
    Ref<Image> imageArrow;
    Ref<Animator> animator;  // its bool "IsAnimating" lets the arrow bob
    Ref<CanvasGroup> canvasGroup;

protected:
    void Awake() override { _defaultSprite = imageArrow->sprite; }
    void LateUpdate() override { Place(); }
    void OnDisable() override { Tween::KillAll(object); }

private:
    void Place();

    std::shared_ptr<Sprite> _defaultSprite;
};
