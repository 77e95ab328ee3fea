#include "platform/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "platform/base/Time.h"
#include "platform/draw/Camera.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Input.h"
#include "platform/ui/Layout.h"

REGISTER_CLASS(ScrollView)

// The content's rectangle beside the window onto it, both in the scroll view's space.
struct ScrollView::Extent {
    Rect window, content;

    // Less than half a unit is only the rounding of sizes that were meant to be the same.
    Vector2 Room() const {
        auto beyond = [](float size, float room) { return size - room < 0.5f ? 0 : size - room; };
        return {beyond(content.width, window.width), beyond(content.height, window.height)};
    }
    // How far the content has to move to show this normalised position.
    Vector2 WayTo(Vector2 position) const {
        Vector2 room = Room();
        float x = window.x - position.x * room.x;
        // Content that is smaller than the window hangs from the top.
        float y = window.y + window.height - content.height + (1 - position.y) * room.y;
        return {x - content.x, y - content.y};
    }
    Vector2 Position() const {
        Vector2 room = Room(), top = WayTo({0, 1});
        return {room.x > 0 ? std::clamp(top.x / room.x, 0.0f, 1.0f) : 0,
                room.y > 0 ? std::clamp(1 + top.y / room.y, 0.0f, 1.0f) : 1};
    }
};

ScrollView::Extent ScrollView::Measure() {
    Layout::UpdateDirty();  // a list that was filled just now has its final size then
    Rect own = content->LocalRect();
    Vector3 lowerLeft = object->ToLocal(content->ToWorld({own.x, own.y}));
    Vector3 upperRight = object->ToLocal(content->ToWorld({own.x + own.width, own.y + own.height}));
    return {object->LocalRect(),
            {lowerLeft.x, lowerLeft.y, upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y}};
}

Vector2 ScrollView::NormalizedPosition() {
    return content ? Measure().Position() : Vector2{0, 1};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    if (!content) return;
    velocity = {};
    position = {std::clamp(position.x, 0.0f, 1.0f), std::clamp(position.y, 0.0f, 1.0f)};
    content->SetAnchoredPosition(content->AnchoredPosition() + Measure().WayTo(position));
}
void ScrollView::SetHorizontalPosition(float x) {
    SetNormalizedPosition({x, NormalizedPosition().y});
}
void ScrollView::SetVerticalPosition(float y) {
    SetNormalizedPosition({NormalizedPosition().x, y});
}

void ScrollView::MoveBy(Vector2 distance) {
    if (!content) return;
    Extent extent = Measure();
    Vector2 least = extent.WayTo({1, 1}), most = extent.WayTo({0, 0});
    Vector2 moved{horizontal ? std::clamp(distance.x, least.x, most.x) : 0,
                  vertical ? std::clamp(distance.y, least.y, most.y) : 0};
    if (moved.x != distance.x) velocity.x = 0;
    if (moved.y != distance.y) velocity.y = 0;
    if (moved.Length() > 0.001f) content->SetAnchoredPosition(content->AnchoredPosition() + moved);
}

// ---- The player's hand

bool ScrollView::TakesDrag(Vector2 way) {
    if (!content || !IsActiveAndEnabled()) return false;
    Vector2 room = Measure().Room();
    return std::abs(way.x) > std::abs(way.y) ? horizontal && room.x > 0 : vertical && room.y > 0;
}

void ScrollView::OnPointerDrag(PointerEvent event) {
    if (!event || !event->isDrag) return;  // a finger that only taps trembles a little
    const Camera* camera = Canvas::EventCameraOf(object);
    Vector2 now, before;
    if (!ScreenPoint::ToLocal(object, event->position, camera, now)) return;
    if (!ScreenPoint::ToLocal(object, event->position - event->movement, camera, before)) return;

    drag = event;
    const SceneObject* pressed = EventSystem::PressedObject(event->finger);
    for (const Ref<SceneObject>& bar : {horizontalBar, verticalBar})
        if (bar && pressed && pressed->IsChildOf(bar)) return DragBar(bar, now - before);
    if (Time::RealDelta() > 0) velocity = velocity * 0.5f + (now - before) * float(0.5 / Time::RealDelta());
    MoveBy(now - before);
}

// The content moves the other way, and as much further as it is longer than the bar's track.
void ScrollView::DragBar(const SceneObject* bar, Vector2 distance) {
    if (!content || !bar->Parent()) return;
    Rect whole = Measure().content;
    Vector2 track = bar->Parent()->Size();
    if (bar == horizontalBar)
        MoveBy({-distance.x * whole.width / std::max(track.x, 1.0f), 0});
    else
        MoveBy({0, -distance.y * whole.height / std::max(track.y, 1.0f)});
}

void ScrollView::ScrollByWheel(Vector2 notches) {
    velocity = {};
    MoveBy(notches * 80);
}

void ScrollView::Glide() {
    for (const Touch& touch : Input::Touches()) {
        const SceneObject* pressed = EventSystem::PressedObject(touch.finger);
        if (touch.phase == TouchPhase::Began && pressed && pressed->IsChildOf(object)) velocity = {};
    }
    if (velocity.Length() < 10) velocity = {};
    float seconds = float(Time::RealDelta());
    velocity = velocity * std::pow(0.05f, seconds);
    MoveBy(velocity * seconds);  // also brings content back that shrank or grew
}

// ---- Each frame

void ScrollView::LateUpdate() {
    if (!content) return;
    if (!drag || !drag->isHeld)
        Glide();
    else if (drag->movement == Vector2())
        velocity = velocity * 0.8f;  // let go after a rest, it stays where it is
    ShowBars();

    Vector2 position = NormalizedPosition();
    if (position == lastPosition) return;
    bool isFirst = lastPosition.x < 0;
    lastPosition = position;
    if (!isFirst) OnScrolled.Raise(position);
}

void ScrollView::ShowBars() {
    Extent extent = Measure();
    Vector2 position = extent.Position();
    auto share = [](float window, float content) { return content > window ? window / content : 1.0f; };
    if (horizontalBar) {
        horizontalBar->SetActive(extent.Room().x > 0);
        float length = share(extent.window.width, extent.content.width), start = position.x * (1 - length);
        horizontalBar->SetAnchors({start, horizontalBar->AnchorMin().y},
                                  {start + length, horizontalBar->AnchorMax().y});
    }
    if (verticalBar) {
        verticalBar->SetActive(extent.Room().y > 0);
        float length = share(extent.window.height, extent.content.height), start = position.y * (1 - length);
        verticalBar->SetAnchors({verticalBar->AnchorMin().x, start},
                                {verticalBar->AnchorMax().x, start + length});
    }
}
