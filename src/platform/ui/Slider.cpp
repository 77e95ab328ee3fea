/*
 * Turns the place of a finger along the track into a value, and the value into anchors for fill
 * and handle. Presses and drags end in SetValue, which limits the value and reports a change,
 * while LateUpdate reads it anew each frame and so also shows what was set silently.
 */
#include "platform/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "platform/draw/Camera.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/ContentListener.h"

REGISTER_CLASS(Slider)

float Slider::Fit(float wanted) const {
    if (!(wanted > minimum)) return minimum;  // also what is no number
    // A maximum below the minimum leaves just the minimum: with 5 and 3, a wanted 8 becomes 5.
    wanted = std::min(wanted, std::max(minimum, maximum));
    return wholeNumbers ? std::nearbyint(wanted) : wanted;
}

void Slider::SetValueSilently(float newValue) {
    value = Fit(newValue);
}

void Slider::SetValue(float newValue) {
    float former = Value();
    value = Fit(newValue);
    if (value == former) return;
    CallContentListener(*this, onValueChanged, value);
    OnValueChanged.Raise(value);
}

float Slider::PointedValue(const PointerPress& press) const {
    const SceneObject* track = handle && handle->Parent() ? handle->Parent() : object;
    Vector2 local;
    if (!ScreenPoint::ToLocal(track, press.position, Canvas::EventCameraOf(object), local)) return Value();
    Rect rect = track->LocalRect();
    // From 0 to 10 on a track that starts at -100 and is 200 wide, a finger at 50 gives 7.5.
    // Beyond the ends it runs out of range, and SetValue limits it.
    return minimum + (maximum - minimum) * (local.x - rect.x) / std::max(rect.width, 1.0f);
}

void Slider::OnPointerDown(PointerEvent event) {
    Selectable::OnPointerDown(event);
    if (!event || !IsInteractable()) return;
    // Taken by its handle it stays where it is until the finger moves.
    bool isOnHandle = handle && event->object && event->object->IsChildOf(handle);
    // Pressed at 5.4 while the value is 5, the grip is 0.4, and a drag to 7.4 then gives 7.
    grip = isOnHandle ? PointedValue(*event) - Value() : 0;
    if (!isOnHandle) SetValue(PointedValue(*event));
}

void Slider::OnPointerDrag(PointerEvent event) {
    if (event && IsInteractable()) SetValue(PointedValue(*event) - grip);
}

void Slider::LateUpdate() {
    Selectable::LateUpdate();
    float share = maximum > minimum ? (Value() - minimum) / (maximum - minimum) : 0;
    // A pixel at a time: one that follows a song would have to be drawn anew in each frame.
    const Canvas* canvas = Canvas::Of(object);
    float steps = std::floor(object->LocalRect().width * (canvas ? canvas->ScaleFactor() : 1));
    if (steps > 0) share = std::round(share * steps) / steps;
    if (fill) fill->SetAnchors(fill->AnchorMin(), {share, fill->AnchorMax().y});
    if (handle) handle->SetAnchors({share, handle->AnchorMin().y}, {share, handle->AnchorMax().y});
}
