#include "core/util/Helper.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/PinchScaleCustom.h"
#include "platform/draw/Camera.h"
#include "platform/object/SpawnPool.h"
#include "ui/effects/SpriteAnimation.h"

// ---- Marks in the picture. They lie in what the player moves and zooms.

SceneObject* GameHiddenObject::SpawnMark(SceneObject* original, Vector3 worldPosition, float rotation) {
    SceneObject* mark = Spawn(original, {.parent = pinchScaleController->object});
    if (!mark) return nullptr;
    mark->SetPosition(worldPosition);
    mark->SetRotation(rotation);
    return mark;
}

// In real time: while time is frozen it would lie over the picture.
Routine GameHiddenObject::RemoveMarkLater(Ref<SceneObject> mark) {
    co_await WaitReal(1_s);
    Despawn(mark);
}

// A mark is a flip-book, or a plain picture.
static void Tint(SceneObject* mark, Color color) {
    if (!mark) return;
    if (auto animation = mark->GetComponentInChildren<SpriteAnimation>())
        animation->ChangeColor(color, true, true);
    else if (Image* image = mark->GetComponentInChildren<Image>())
        image->color = color;
}

SceneObject* GameHiddenObject::CreateSelectionItem(SceneObject* target, ObjectColorType colorType) {
    SceneObject* mark = SpawnMark(SelectionFeedbackGO, target->Position(), target->Rotation());
    Tint(mark, Helper::GetColorByType(colorType));
    return mark;
}

SceneObject* GameHiddenObject::CreateHighlightItem(SceneObject* target, ObjectColorType colorType) {
    SceneObject* mark = SpawnMark(HighlightFeedbackGO, target->Position(), target->Rotation());
    Tint(mark, Helper::GetColorByType(colorType));
    return mark;
}

void GameHiddenObject::ChangeHighlightColor(SceneObject* highlight, Color newColor) {
    Tint(highlight, newColor);
}

SceneObject* GameHiddenObject::CreateWrongFeedback(Vector3 worldPosition) {
    return SpawnMark(WrongFeedbackGO, worldPosition, object->Rotation());
}

void GameHiddenObject::CreateGOSelection(SceneObject* target, int rating) {
    if (rating < 0 || rating >= int(HighlightSelections.size())) return;
    SceneObject* burst =
        SpawnMark(HighlightSelections[size_t(rating)], target->Position(), target->Rotation());
    if (!target->IsChildOf(containerHiddenObjects)) burst->SetParent(mainCanvas->object);  // above the belt
    StartRoutine(RemoveMarkLater(burst));
}

// ---- Places

Vector3 GameHiddenObject::getCanvasCoordinateFromVector3(Vector2 screenPoint) const {
    Vector3 world;
    ScreenPoint::ToWorld(mainCanvas->object, screenPoint, mainCanvas->EventCamera(), world);
    return world;
}
