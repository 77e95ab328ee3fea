/*
 * Turns presses on an object of a level into clicks and drags, and plays its small animations.
 * OnPointerDown starts a routine that looks at the pointer in each frame; lifting the finger,
 * leaving the object or a new press ends it through EndPress. The animations share one sequence
 * and work from the scale that Init stores, so Init comes before them. Those that set isAnimating
 * clear it in their last step, and until then Clicked gives no bump.
 */
#include "hidden_object/level/BaseUI.h"

#include <algorithm>

#include "hidden_object/level/HOScriptableData.h"
#include "menus/UIManager.h"
#include "platform/ui/Canvas.h"

REGISTER_CLASS(BaseUI)

void BaseUI::Init() {
    _originalPosition = Vector2(object->Position());
    _originalParent = object->Parent();
    _originalLocalScale = object->LocalScale();
    dragAllowed = HOScriptableData::myInstance()->gameMode == GameMode::DroneChallenge;
}

void BaseUI::RestoreStartPosition() {
    // The parent comes first: the position is one in the world, and set last it holds whatever the
    // change of parent did to the object. The depth stays as it is now.
    if (_originalParent) object->SetParent(_originalParent);
    object->SetPosition({_originalPosition.x, _originalPosition.y, object->Position().z});
}

// ---- Feedback

void BaseUI::AnimateToDestination(SceneObject* destination, Action callback) {
    AnimateToDestination(Vector2(destination->Position()), std::move(callback), false);
}

void BaseUI::AnimateToDestination(Vector2 destination, Action callback, bool isMovingBack) {
    // The speed counts in units of the canvas, which may be large or small in the world.
    Canvas* canvas = Canvas::Of(object);
    // With a canvas scaled to 0.01, a way of 4 in the world is 400 units; at a speed of 800 it
    // takes half a second. Without a canvas world units count as they are.
    float unit = canvas ? canvas->object->WorldScale().x : 1;
    Vector3 position = object->Position();
    Seconds travel((destination - Vector2(position)).Length() / unit / G::UI()->speedObjectMove);

    isAnimating = true;
    _seqTweenFounded = Sequence(object);
    // The steps run one after another: a punch on the spot, the flight, a short swelling, then the
    // final scale. The callback still finds isAnimating set, and Show comes after it, so the
    // object is active at the end even if the callback has hidden it.
    _seqTweenFounded.Append(PunchScale(object, _originalLocalScale * 0.75f, 0.65_s, 2))
        .Append(MoveWorldTo(object, {destination.x, destination.y, position.z}, travel))
        .Append(ScaleTo(object, _originalLocalScale * 1.25f, 0.25_s))
        .Append(ScaleTo(object, isMovingBack ? 1 : 0, 0.25_s))
        .AppendCallback({this, [this, callback] {
                             callback();
                             Show();
                             isAnimating = false;
                         }});
    _seqTweenFounded.SetRealTime();
}

void BaseUI::HighlightObject() {
    PlayPunch(0.75f, 0.75_s, 0.25_s);
}

void BaseUI::QuickBumpObject(Seconds duration, float strength) {
    // Half of the time goes to the punch and half to the way back: the 0.35 seconds of a click
    // become 0.175 and 0.175.
    PlayPunch(strength, duration / 2, duration / 2);
}

void BaseUI::PlayPunch(float strength, Seconds duration, Seconds wayBack) {
    isAnimating = true;
    _seqTweenFounded = Sequence(object);
    _seqTweenFounded.Append(PunchScale(object, _originalLocalScale * strength, duration, 2))
        .Append(ScaleTo(object, _originalLocalScale, wayBack))
        .AppendCallback({this, [this] { isAnimating = false; }});
    _seqTweenFounded.SetRealTime();
}

void BaseUI::DestroyObject() {
    _seqTweenFounded = Sequence(object);
    _seqTweenFounded.Append(ScaleTo(object, 0, 0.5_s)).SetRealTime();
}

// ---- Touch

void BaseUI::Clicked(PointerEvent) {
    if (!isAnimating) QuickBumpObject(0.35_s, 0.25f);
}

void BaseUI::OnPointerDown(PointerEvent event) {
    if (!event) return;
    // Ends the routine of an earlier press, or two of them would follow the pointer.
    EndPress();
    buttonDown = true;
    draggingRoutine = StartRoutine(DraggingRoutine(event));
}

Routine BaseUI::DraggingRoutine(PointerEvent event) {
    while (buttonDown) {
        co_await NextFrame();
        // The button is asked again because it may have been released during the wait. A drag is
        // noticed in one frame and Drag follows from the next; once begun it lasts until the press
        // ends, whatever isDrag says later.
        if (isDragging && buttonDown)
            Drag(event);
        else
            isDragging = event->isDrag;
    }
    isDragging = false;
}

void BaseUI::OnPointerUp(PointerEvent event) {
    // The event also comes when the finger has left the object and is lifted elsewhere.
    bool isElsewhere = event && !buttonDown && !(event->object && event->object->IsChildOf(object));
    // Read before EndPress clears it, as it decides between Dragged and Clicked.
    bool wasDragging = isDragging;
    EndPress();
    if (isElsewhere) return;
    if (wasDragging)
        Dragged(event);
    else if (!event || event->canClick)
        Clicked(event);
}

void BaseUI::OnPointerExit(PointerEvent) {
    if (!buttonDown) return;
    Log::Info("Button exited after being pressed: " + object->name);
    EndPress();
}

void BaseUI::EndPress() {
    buttonDown = isDragging = false;
    draggingRoutine.Stop();
}

void BaseUI::OnDisable() {
    draggingRoutine.Stop();
}

// ---- Position in the parent

void BaseUI::SetPosition(AnchorVertical vAnchor, AnchorHorizontal hAnchor, Vector2 position) {
    SetAnchor(vAnchor, hAnchor);
    SetPosition(position);
}

void BaseUI::SetAnchor(AnchorVertical vAnchor, AnchorHorizontal hAnchor) {
    bool isTall = vAnchor == AnchorVertical::Stretch, isWide = hAnchor == AnchorHorizontal::Stretch;
    // Left, Center and Right count 0, 1 and 2, which gives 0, 0.5 and 1. Stretch would give 1.5,
    // so the lines below replace it with anchors from 0 to 1 and a pivot in the middle.
    Vector2 at{float(hAnchor) / 2, float(vAnchor) / 2};
    object->SetAnchors({isWide ? 0 : at.x, isTall ? 0 : at.y}, {isWide ? 1 : at.x, isTall ? 1 : at.y});
    object->SetPivot({isWide ? 0.5f : at.x, isTall ? 0.5f : at.y});
}

void BaseUI::OnEnable() {
    auto collider = GetComponent<BoxCollider>();
    auto image = GetComponent<Image>();
    if (collider && image) AdjustBoxColliderSize(*collider, *image);
}

// As large as the picture is drawn, but never too small for a finger.
void BaseUI::AdjustBoxColliderSize(BoxCollider& collider, const Image& image) {
    constexpr float finger = 150;
    collider.size = object->Size();
    // A picture that does not keep its aspect fills the object, whose size is then the right one.
    if (!image.keepAspect || !image.sprite) return;
    float width = float(image.sprite->Width()), height = float(image.sprite->Height());
    // The smaller factor is the one at which the whole picture fits. An 800 by 100 picture in a
    // box of 400 by 200 gets 0.5 and is drawn 400 by 50; the collider becomes 400 by 150.
    float factor = std::min(collider.size.x / width, collider.size.y / height);
    collider.size = {std::max(finger, factor * width), std::max(finger, factor * height)};
}
