/*
 * Keeps an arrow on its target: Init stores the target and fades the arrow in, and Place works out
 * position and mirroring again in each LateUpdate. MoveTo clears the stored target, so that Place
 * returns early and leaves the position to the endless tween, which runs until OnDisable kills it.
 */
#include "menus/tutorial/ArrowTutorial.h"

#include "menus/tutorial/MatchTransform.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(ArrowTutorial)

void ArrowTutorial::Init(const StructArrow& arrow) {
    if (!arrow.rectTransform) return;
    arrowData = arrow;
    object->SetActive(true);
    canvasGroup->alpha = 0;
    FadeTo(canvasGroup, 1, 0.5_s).SetRealTime();

    imageArrow->sprite = arrow.sprite ? arrow.sprite : _defaultSprite;
    animator->SetBool("IsAnimating", arrow.isAnimating);
    Place();
}

void ArrowTutorial::Place() {
    using enum ArrowPointing;
    const StructArrow& arrow = arrowData;
    if (!arrow.rectTransform) return;
    Vector2 place = SeenFrom(*object->Parent(), *arrow.rectTransform) + Vector2(arrow.offset);
    object->SetLocalPosition(place);

    bool isLeft = arrow.pointing == bottomLeft || arrow.pointing == upperLeft;
    bool isUpper = arrow.pointing == upperLeft || arrow.pointing == upperRight;
    // For example, a target at (-200, 100) is left and upper, so both scales become -1 and the
    // picture points to the upper left.
    if (arrow.pointing == automatic) {  // from the middle of the screen
        isLeft = place.x < 0;
        isUpper = place.y >= 0;
    }
    object->SetLocalScale({isLeft ? -1.f : 1.f, isUpper ? -1.f : 1.f, 0});
}

void ArrowTutorial::MoveTo(const SceneObject& target) {
    Vector3 from = object->LocalPosition(), to = SeenFrom(*object->Parent(), target);
    arrowData.rectTransform = nullptr;
    Sequence(object)
        .Append(MoveLocalTo(object, to, 0.25_s))
        .Append(MoveLocalTo(object, from, 0.5_s))
        .SetLoops(Endless)
        .SetRealTime();
}
