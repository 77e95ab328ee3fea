/*
 * Puts marks on things in the picture and turns points of the screen into points of the level's
 * world. Each mark is spawned under the object that the player zooms, takes the place and rotation
 * of its target, and is then tinted if its kind has a colour. Whoever asks for a mark must despawn
 * it, except for the bursts of CreateGOSelection, which remove themselves after a second.
 */
#include "core/util/Helper.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/PinchScaleCustom.h"
#include "platform/base/Screen.h"
#include "platform/draw/Camera.h"
#include "platform/object/SpawnPool.h"
#include "ui/effects/SpriteAnimation.h"

// ---- Marks in the picture. They lie in what the player moves and zooms.

SceneObject* GameHiddenObject::SpawnMark(SceneObject* original, const SceneObject& target) {
    SceneObject* mark = Spawn(original, {.parent = pinchScaleController->object});
    if (!mark) return nullptr;
    mark->SetPosition(target.Position());
    mark->SetRotation(target.Rotation());
    return mark;
}

// In real time: while time is frozen it would lie over the picture.
Routine GameHiddenObject::RemoveMarkLater(Ref<SceneObject> mark) {
    co_await WaitReal(1_s);
    Despawn(mark);
}

// A mark is a flip-book, or a plain picture.
static SceneObject* Tint(SceneObject* mark, Color color) {
    // Null passes through, so the result of SpawnMark can be handed on unchecked.
    if (!mark) return nullptr;
    if (auto animation = mark->GetComponentInChildren<SpriteAnimation>())
        animation->ChangeColor(color, true, true);
    else if (Image* image = mark->GetComponentInChildren<Image>())
        image->color = color;
    return mark;
}

SceneObject* GameHiddenObject::CreateSelectionItem(SceneObject* target, ObjectColorType colorType) {
    return Tint(SpawnMark(SelectionFeedbackGO, *target), Helper::GetColorByType(colorType));
}

SceneObject* GameHiddenObject::CreateHighlightItem(SceneObject* target, ObjectColorType colorType) {
    return Tint(SpawnMark(HighlightFeedbackGO, *target), Helper::GetColorByType(colorType));
}

void GameHiddenObject::ChangeHighlightColor(SceneObject* highlight, Color newColor) {
    Tint(highlight, newColor);
}
void GameHiddenObject::ChangeHighlightColor(SceneObject* highlight, ObjectColorType newColor) {
    Tint(highlight, Helper::GetColorByType(newColor));
}

SceneObject* GameHiddenObject::CreateWrongFeedback(Vector3 worldPosition) {
    // The level's own object only lends its rotation here; the position is replaced right away.
    SceneObject* mark = SpawnMark(WrongFeedbackGO, *object);
    if (mark) mark->SetPosition(worldPosition);
    return mark;
}

void GameHiddenObject::CreateGOSelection(SceneObject* target, int rating) {
    // A rating without a burst of its own shows nothing.
    if (rating < 0 || rating >= int(HighlightSelections.size())) return;
    SceneObject* burst = SpawnMark(HighlightSelections[size_t(rating)], *target);
    if (!target->IsChildOf(containerHiddenObjects)) burst->SetParent(mainCanvas->object);  // above the belt
    StartRoutine(RemoveMarkLater(burst));
}

// ---- Coordinates

Vector3 GameHiddenObject::getCanvasCoordinateFromVector3(Vector2 pixels) const {
    Vector3 world;
    ScreenPoint::ToWorld(mainCanvas->object, pixels, mainCanvas->EventCamera(), world);
    return world;
}

Vector3 GameHiddenObject::getCanvasCoordinateFromScreenpoint(Vector2 screenPosition) const {
    // The centre of the screen is (0, 0). On a screen of 1920 by 1080 it becomes pixel (960, 540),
    // and (-0.5, -0.5) becomes (0, 0).
    return getCanvasCoordinateFromVector3((screenPosition + Vector2{0.5f, 0.5f}) * Screen::Size());
}

Vector3 GameHiddenObject::getCanvasCoordinateFromPointerEventData(const PointerPress& press) const {
    // Where the press began, not where the finger has moved since.
    return getCanvasCoordinateFromVector3(press.pressPosition);
}
