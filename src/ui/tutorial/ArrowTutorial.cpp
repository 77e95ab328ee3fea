/*
 * Lays an arrow over a target in the space of its own parent and points it by mirroring. Init does
 * nothing without a rectTransform; otherwise it fades the arrow in and places it before
 * SetArrowPoint, since the automatic choice reads that place. MoveTo instead runs an endless loop
 * from where the arrow stands to a target and back.
 */
#include "ui/tutorial/ArrowTutorial.h"

#include "platform/ui/UiTween.h"
#include "ui/tutorial/PlaceLike.h"

REGISTER_CLASS(ArrowTutorial)

void ArrowTutorial::Init(const StructArrow& arrow) {
    if (!arrow.rectTransform) return;
    object->SetActive(true);
    canvasGroup->alpha = 0;
    FadeTo(canvasGroup, 1, 0.5_s).SetRealTime();

    imageArrow->sprite = arrow.sprite ? arrow.sprite : _defaultSprite;
    object->SetLocalPosition(SeenFrom(*object->Parent(), *arrow.rectTransform) + Vector2(arrow.offset));
    SetArrowPoint(arrow.pointing);
    animator->SetBool("IsAnimating", arrow.isAnimating);
}

// By itself it comes from the middle of the screen.
void ArrowTutorial::SetArrowPoint(ArrowPointing pointing) {
    using enum ArrowPointing;
    Vector3 place = object->LocalPosition();
    // Zero counts as right and upper. At (-120, 40) the automatic choice is upper left, which
    // mirrors both axes.
    bool isLeft = pointing == automatic ? place.x < 0 : pointing == bottomLeft || pointing == upperLeft;
    bool isUpper = pointing == automatic ? place.y >= 0 : pointing == upperLeft || pointing == upperRight;
    object->SetLocalScale({isLeft ? -1.f : 1.f, isUpper ? -1.f : 1.f, 0});
}

void ArrowTutorial::MoveTo(const SceneObject& target) {
    Vector3 from = object->LocalPosition(), to = SeenFrom(*object->Parent(), target);
    Sequence(object)
        .Append(MoveLocalTo(object, to, 0.25_s))
        .Append(MoveLocalTo(object, from, 0.5_s))
        .SetLoops(Endless)
        .SetRealTime();
}
