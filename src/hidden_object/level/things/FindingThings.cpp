// What happens when a thing is touched: it is found, in each kind of level in another way, and may be carried
// to a drone.

#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ComboBar.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "platform/ui/Gestures.h"
#include "platform/ui/Input.h"

// Positions 0 to 4 can be tapped.
static constexpr int TappablePositions = 5;  // on the belt
static constexpr float DragTolerance = 1;

// ---- Pressed

void HiddenObject::OnPointerDown(PointerEvent event) {
    GameHiddenObject* level = G::GameHiddenObject();
    if (!level || level->IsDragging || level->IsScaling) return;

    bool isStealth = HOScriptableData::myInstance()->IsStealthMode();
    if (isStealth && isSelected) return;
    // On the belt the thing meant can be another one than the one that received the press, so this
    // one may stay unselected while its neighbour is picked.
    HiddenObject* meant = isStealth ? this : FirstOnBelt(event ? event->position : Input::PointerPosition());
    if (meant) {
        meant->StopHint();
        meant->SelectObject();
    }
    // What waits for a drone may be pressed again, to carry it there.
    if (!isStealth && !isSelected) return;
    // The flag remembers that this thing blocked the gestures, so that OnPointerUp releases only a
    // block of its own.
    Gestures::SetBlocked(blocksGestures = true);
    Super::OnPointerDown(event);
}

// The tap areas are large and often overlap: the thing is meant that the belt shows first.
HiddenObject* HiddenObject::FirstOnBelt(Vector2 screenPoint) {
    HiddenObject* first = nullptr;
    // Starting one past the last tappable position makes a single comparison do for both rules: of
    // positions 7, 3 and 1, the 7 is refused and 1 wins over 3.
    int least = TappablePositions;
    for (BoxCollider* box : BoxCollider::AllUnder(screenPoint)) {
        auto thing = box->GetComponent<HiddenObject>();
        int position = thing ? ConveyorBelt::myInstance()->PositionOnBelt(thing) : -1;
        if (position < 0 || position >= least) continue;
        first = thing;
        least = position;
    }
    return first;
}

void HiddenObject::OnPointerUp(PointerEvent event) {
    if (blocksGestures) Gestures::SetBlocked(blocksGestures = false);
    Super::OnPointerUp(event);
}

void HiddenObject::Clicked(PointerEvent event) {
    if (!isFounded) Super::Clicked(event);
}

// ---- Selected

void HiddenObject::SelectObject() {
    MoveBehindNeighbours();
    isSelected = true;
    CompleteTweens();
    HighlightObject();
    // In Memory mode a pick is not yet a find: rating and counting wait for the second of a pair.
    // The other modes do both at once.
    switch (HOScriptableData::myInstance()->gameMode) {
        case GameMode::SeekAndDestroy: LeaveStealth(); break;
        case GameMode::Memory: TryPair(); break;
        default: LeaveBelt();
    }
    ConveyorBelt::myInstance()->ResetTimer();
}

// Below the run of things that were drawn before it.
void HiddenObject::MoveBehindNeighbours() {
    SceneObject* parent = object->Parent();
    // Stops at the first sibling that is no HiddenObject. With a backdrop at 0 and things at 1 and
    // 2, a thing at 3 moves to 1.
    int index = object->SiblingIndex();
    while (index > 0 && parent->Child(index - 1)->GetComponent<HiddenObject>()) --index;
    if (index > 0) object->SetSiblingIndex(index);
}

void HiddenObject::Rate() {
    scoreCashPair = ComboBar::myInstance()->StartCombo(this);
}

static void CountSelected() {
    GameHiddenObject* level = G::GameHiddenObject();
    // Despite its name this counts down, to the things not picked yet. The checker's MissingThings
    // relies on it, so both numbers have to change together.
    --level->_numberObjectSelected;
    level->conditionChecker->AddObjectsSelected(1);
}

void HiddenObject::LeaveBelt() {
    Rate();
    ConveyorBelt* belt = ConveyorBelt::myInstance();
    belt->MoveRemainingItems(conveyorBeltItem);
    conveyorBeltItem->MarkAsDone(true);
    belt->RemoveItem(conveyorBeltItem);
    belt->AddItemFromPool();
    CountSelected();
    currentSelectedHiddenObjects().push_back(this);

    const HOScriptableData& data = *HOScriptableData::myInstance();
    // Use gets no thing here, whereas Dragged hands over the one that was carried.
    if (data.droneAutomation || data.dronesLocked)
        if (Drone* drone = data.GetFittingDrone(*this)) drone->Use();
}

void HiddenObject::LeaveStealth() {
    Rate();
    CountSelected();
    TweenStealth(0.5f, 0);
    ConveyorBelt::myInstance()->SeekAndDestroyClearItem(conveyorBeltItem);
}

// ---- Pairs

void HiddenObject::TryPair() {
    TweenStealth(0.5f, 0);
    Ref<HiddenObject> first = CurrentSelectedObject();
    // The first pick is remembered; the second empties the place whether it matches or not, so the
    // next pick begins a new pair. The copy above keeps the first one for the comparison.
    CurrentSelectedObject() = first ? nullptr : this;
    if (!first) return;
    if (first == _memoryPair) {
        Rate();
        StartRoutine(ClearPair(first));
    } else {
        StartRoutine(HidePair(first));
    }
}

Routine HiddenObject::ClearPair(Ref<HiddenObject> other) {
    co_await Wait(1.5_s);
    // Counted once for the two of them, and only after the wait, although the rating was given at
    // the match.
    CountSelected();
    G::GameHiddenObject()->RemoveMemoryObjectFromList(this);
    ConveyorBelt::myInstance()->SeekAndDestroyClearItem(conveyorBeltItem);
    other->RemoveStar();
    other->TweenStealth(0.5f, 1);
    TweenStealth(0.5f, 1);
    // As long as the two tweens above, so the other thing is not hidden before its own has ended.
    co_await WaitReal(0.5_s);
    other->Hide();
    other->conveyorBeltItem->Hide();
}

Routine HiddenObject::HidePair(Ref<HiddenObject> other) {
    // Both are released before the waits, so they can be picked again in the meantime; the check
    // at the end spares those that were.
    DeselectObject();
    other->DeselectObject();
    co_await Wait(1_s);
    ComboBar::myInstance()->AddPenalty(object, 0);
    co_await Wait(0.5_s);
    // The player may have chosen one of them again.
    for (HiddenObject* thing : {this, other.Get()})
        if (thing && !thing->isSelected) thing->TweenStealth(0.5f, 0.95f);
}

// ---- Carried to a drone

void HiddenObject::Drag(PointerEvent event) {
    GameHiddenObject* level = G::GameHiddenObject();
    if (!dragAllowed || !isSelected || isFounded || !level || level->isPaused) return;

    Vector3 finger = level->getCanvasCoordinateFromVector3(event->position);
    // startPosition is local to the parent and has to be brought into the finger's space before
    // the two are compared.
    Vector2 way = Vector2(finger) - Vector2(object->Parent()->ToWorld(startPosition));
    // Within the tolerance no drone is sought and the thing lies at its place: 0.8 away it stays
    // there, 1.2 away it looks for one.
    LinkTo(way.Length() > DragTolerance ? NearestDrone(finger) : nullptr);
    if (!selectedDrone) return PutBack();
    LieAbove(true);
    object->SetPosition({finger.x, finger.y + 0.25f, object->Position().z});  // above the finger
    picture->color = startColor.WithAlpha(0.65f);
}

Drone* HiddenObject::NearestDrone(Vector3 position) const {
    Drone* nearest = nullptr;
    float least = 1000;
    for (Drone* drone : G::GameHiddenObject()->droneList) {
        float distance = Vector2(drone->object->Position() - position).Length();
        // Colour plays no part in the choice, so the nearest drone may be of another one; LinkTo
        // passes on whether they match. Of a busy drone at 2 and free ones at 5 and 9, the one at
        // 5 is taken.
        if (drone->isLocked || drone->isBusy || !drone->HasCapacity() || distance >= least) continue;
        nearest = drone;
        least = distance;
    }
    return nearest;
}

void HiddenObject::LinkTo(Drone* drone) {
    // Drag calls this for every movement. Without the early return the lightning to the same drone
    // would be made anew each time.
    if (selectedDrone == drone) return;
    if (selectedDrone) selectedDrone->RemoveLightning(object);
    selectedDrone = drone;
    if (!drone) return;
    drone->SelectDrone();
    drone->CreateLightning(object, drone->colorType == colorType);
}

void HiddenObject::Dragged(PointerEvent) {
    // Kept before LinkTo clears selectedDrone, which would leave no drone to use.
    Ref<Drone> drone = selectedDrone;
    LinkTo(nullptr);
    if (drone) drone->Use(this);
    picture->color = startColor;
    // Asked only after Use, which may have changed it: a thing that is still not found goes back
    // to its place.
    if (!isFounded) PutBack();
}

void HiddenObject::PutBack() {
    // Sets fixed values and adds nothing up, so Drag can call it again for each movement without a
    // drone.
    LieAbove(false);
    object->SetLocalPosition(startPosition);
    picture->color = startColor;
}
