/*
 * Turns each frame's touches, wheel and mouse position into calls on the objects below them.
 * HandleInput first drops the presses that ended in the frame before, then Handle takes each touch
 * through Begin, Move and End. Begin fixes who receives a press, and the later steps keep to that
 * except for the drag, which OfferDrag may hand to an object further up. All handlers of one press
 * share the same PointerPress, so what one of them changes in it, the next ones see.
 */
#include "platform/ui/EventSystem.h"

#include <cmath>
#include <map>

#include "platform/base/PerGame.h"
#include "platform/ui/BoxCollider.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/FindHandler.h"
#include "platform/ui/Input.h"
#include "platform/ui/LayoutGroup.h"
#include "platform/ui/NearestControl.h"
#include "platform/ui/QuickTaps.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/ShownGraphics.h"

REGISTER_CLASS(EventSystem)

namespace {

struct Press {
    PointerEvent event;
    Ref<SceneObject> target;
    // Who gets the events of this press.
    Ref<SceneObject> up, exit, click, drag;
    // Remembered between moves, so that leaving is told once and not at every move outside.
    bool isOutside = false;    // of `exit`
    bool isDragTaken = false;  // `drag` moves with the finger
};

struct EventSystemState {
    Ref<SceneObject> selected, hovered;
    Vector2 hoverPosition{-1, -1};
    std::map<int, Press> presses;
};
PerGame<EventSystemState> eventSystemState;

// Calls all components of this object that handle the event.
template <class Handler>
bool Notify(SceneObject* object, void (Handler::*handle)(PointerEvent), const PointerEvent& event) {
    if (!object) return false;
    bool isHandled = false;
    for (Component* component : object->Components()) {
        // Checked anew for each component, because a handler called just before may have ended or
        // disabled this one.
        if (component->HasEnded() || !component->IsActiveAndEnabled()) continue;
        auto handler = dynamic_cast<Handler*>(component);
        if (!handler) continue;
        // Set before the call, so a handler that fails still counts as having taken the event.
        isHandled = true;
        TryRun(component->ToString(), [&] { (handler->*handle)(event); });
    }
    return isHandled;
}

bool HandlesPointer(SceneObject* object) {
    return FindHandler<PointerDownHandler>(object) || FindHandler<PointerClickHandler>(object) ||
           FindHandler<PointerDragHandler>(object);
}

SceneObject* HitWorld(Vector2 screenPoint) {
    for (BoxCollider* box : BoxCollider::AllUnder(screenPoint))
        if (HandlesPointer(box->object)) return box->object;
    return nullptr;
}

void SelectPressed(SceneObject* target) {
    Selectable* selectable = target ? target->GetComponentInParents<Selectable>() : nullptr;
    // A press on nothing, or on a control that is not interactable, clears the selection. An open
    // dropdown closes by this, and an input field stops typing.
    EventSystem::SetSelected(selectable && selectable->IsInteractable() ? selectable->object : nullptr);
}

void Begin(const Touch& touch) {
    SceneObject* target = EventSystem::HitTest(touch.position);
    Press press;
    press.event = std::make_shared<PointerPress>();
    press.event->pressPosition = press.event->position = touch.position;
    press.event->object = target;
    press.event->finger = touch.finger;
    press.target = target;
    press.drag = FindHandler<PointerDragHandler>(target);
    // A touch that is not meant as a tap gets only `drag`. The other receivers stay null, so it
    // neither selects nor clicks, and Notify skips them.
    if (!QuickTaps::IsMeant(touch.position, target)) {
        eventSystemState->presses[touch.finger] = press;  // it may still drag
        return;
    }
    press.up = FindHandler<PointerDownHandler>(target);
    // An object that handles only the lifting still gets its turn in End. The down event sent to
    // it below finds no handler and does nothing.
    if (!press.up) press.up = FindHandler<PointerUpHandler>(target);
    press.exit = FindHandler<PointerExitHandler>(target);
    press.click = FindHandler<PointerClickHandler>(target);
    // Stored before any handler runs, so that PressedObject already knows this finger when a
    // handler asks.
    eventSystemState->presses[touch.finger] = press;

    SelectPressed(target);
    Notify(press.up, &PointerDownHandler::OnPointerDown, press.event);
}

bool TakesDrag(SceneObject* object, Vector2 way) {
    for (Component* component : object->ComponentList()) {
        auto handler = dynamic_cast<PointerDragHandler*>(component);
        if (handler && component->IsActiveAndEnabled() && handler->TakesDrag(way)) return true;
    }
    return false;
}

// Climbs from one drag handler to the next until one accepts the direction. In a sideways list
// inside an upright one, a swipe upward passes the inner list and reaches the outer.
SceneObject* FindDragged(SceneObject* object, Vector2 way) {
    while (object && !TakesDrag(object, way)) object = FindHandler<PointerDragHandler>(object->Parent());
    return object;
}

// The nearest that is dragged this way gets the finger. Until there is one, it may still tap.
void OfferDrag(Press& press) {
    PointerPress& event = *press.event;
    Vector2 way = event.position - event.pressPosition;
    SceneObject* dragged = FindDragged(press.drag, way);
    // A list that only moves up and down also follows a finger that moves diagonally.
    Vector2 rest = std::abs(way.x) > std::abs(way.y) ? Vector2{0, way.y} : Vector2{way.x, 0};
    // The smaller part of the way gets a second chance, once it alone exceeds the threshold. For a
    // way of (30, 20) that is (0, 20), so with a threshold of 10 an upright list still takes the
    // finger.
    if (!dragged && rest.Length() > Input::DragThreshold()) dragged = FindDragged(press.drag, rest);
    if (!dragged) return;

    press.drag = dragged;
    press.isDragTaken = true;
    // A finger that moves something else must not click when lifted. An object that handles both
    // drag and click itself keeps its click.
    if (press.drag != press.click) event.canClick = false;
}

void Move(Press& press, const Touch& touch) {
    PointerPress& event = *press.event;
    event.position = touch.position;
    event.movement = touch.movement;
    event.object = EventSystem::HitTest(touch.position);
    if (touch.isSliding) event.isDrag = true;
    if (event.isDrag && !press.isDragTaken) OfferDrag(press);

    bool isOutside = press.exit && !(event.object && event.object->IsChildOf(press.exit));
    // Since `isOutside` follows the finger back in, a second leaving is told again.
    if (isOutside && !press.isOutside) Notify(press.exit, &PointerExitHandler::OnPointerExit, press.event);
    press.isOutside = isOutside;

    // Before the finger slides both flags are false, and the nearest drag handler hears even small
    // movements. Once it slides, handlers hear nothing until OfferDrag has found a taker, so
    // nobody moves in a direction it refused.
    if (touch.movement != Vector2() && press.isDragTaken == event.isDrag)
        Notify(press.drag, &PointerDragHandler::OnPointerDrag, press.event);
}

void End(Press& press, bool cancelled) {
    PointerPress& event = *press.event;
    // Only marks the press as over. It stays in the map until the next HandleInput, so
    // PressedObject still answers for a finger lifted in this frame.
    event.isHeld = false;
    if (!event.isDrag) QuickTaps::Lifted();
    if (cancelled) event.canClick = false;
    // Also sent when the touch was cancelled, so whoever reacted to the press can always undo it;
    // it comes before the click.
    Notify(press.up, &PointerUpHandler::OnPointerUp, press.event);

    // The finger must be lifted where the same object would get the click. Sliding from a button's
    // picture to its text still clicks, as both lead up to the button.
    if (!event.canClick || !press.click || FindHandler<PointerClickHandler>(event.object) != press.click)
        return;
    Button* button = press.click->GetComponent<Button>();
    bool isHeard = button && button->object->tag != "Quiet";
    // Raised before the click itself, whose handlers may disable or destroy the button.
    if (isHeard && button->IsActiveAndEnabled() && button->IsInteractable()) Button::OnAnyPressed().Raise();
    Notify(press.click, &PointerClickHandler::OnPointerClick, press.event);
}

void Handle(const Touch& touch) {
    if (touch.phase == TouchPhase::Began) return Begin(touch);
    auto found = eventSystemState->presses.find(touch.finger);
    if (found == eventSystemState->presses.end()) return;
    Press& press = found->second;
    // An ended touch moves first, so that End judges the click by the place of lifting. A
    // cancelled one keeps its last place.
    if (touch.phase != TouchPhase::Cancelled) Move(press, touch);
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled)
        End(press, touch.phase == TouchPhase::Cancelled);
}

void Scroll(float wheel) {
    // The direction is the outer loop: an upright view further up wins over a sideways one right
    // under the pointer.
    SceneObject* target = EventSystem::HitTest(Input::PointerPosition());
    // Up and down where any view around the pointer can do that, else sideways.
    for (Vector2 way : {Vector2{0, -1}, Vector2{1, 0}})
        for (SceneObject* object = target; object; object = object->Parent())
            if (ScrollView* view = object->GetComponent<ScrollView>(); view && view->TakesDrag(way))
                return view->ScrollByWheel(way * wheel);
}

void Hover() {
    Vector2 position = Input::PointerPosition();
    // A mouse at rest keeps its old result, which saves a hit test per frame; something that
    // appears under it counts as hovered only after the next movement.
    if (!Input::Touches().empty() || position == eventSystemState->hoverPosition) return;
    eventSystemState->hoverPosition = position;
    eventSystemState->hovered = EventSystem::HitTest(position);
}

}  // namespace

SceneObject* EventSystem::Selected() {
    return eventSystemState->selected;
}
void EventSystem::SetSelected(SceneObject* object) {
    eventSystemState->selected = object;
}
SceneObject* EventSystem::Hovered() {
    return eventSystemState->hovered;
}
SceneObject* EventSystem::PressedObject(int finger) {
    // Uses find, as operator[] would add a press without an event, and HandleInput reads the event
    // of every entry.
    auto press = eventSystemState->presses.find(finger);
    return press == eventSystemState->presses.end() ? nullptr : press->second.target.Get();
}

SceneObject* EventSystem::HitTest(Vector2 screenPoint) {
    // Layout changes made since the last update must be applied first, or the test would use old
    // rectangles.
    Layout::UpdateDirty();
    SceneObject* target = ShownGraphics::FindTapTarget(screenPoint);
    if (!target) target = HitWorld(screenPoint);
    // Asked even when something was hit, so a small control can win over a larger target behind
    // it.
    SceneObject* control = NearestControl(screenPoint, target);
    return control ? control : target;
}

bool EventSystem::Click(SceneObject* object) {
    auto event = std::make_shared<PointerPress>();
    event->object = object;
    event->isHeld = false;
    // Reaches the components of this very object only: parents are not searched, and neither the
    // selection nor OnAnyPressed changes here.
    return Notify(object, &PointerClickHandler::OnPointerClick, event);
}

void EventSystem::HandleInput() {
    // Done at the start of a frame rather than in End, which leaves ended presses readable for the
    // rest of their frame.
    std::erase_if(eventSystemState->presses, [](auto& entry) { return !entry.second.event->isHeld; });
    for (const Touch& touch : Input::Touches()) Handle(touch);
    if (Input::WheelMovement() != 0) Scroll(Input::WheelMovement());
    Hover();
}
