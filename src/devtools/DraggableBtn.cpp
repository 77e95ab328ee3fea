#include "devtools/DraggableBtn.h"

#include <cmath>

#include "platform/base/Screen.h"
#include "platform/ui/Canvas.h"

REGISTER_CLASS(DraggableBtn)

void DraggableBtn::OnPointerDown(PointerEvent event) {
    glide.Kill();
    delta = Vector2(object->Position()) - event->position;
}

void DraggableBtn::OnPointerDrag(PointerEvent event) {
    if (event->isDrag) object->SetPosition(event->position + delta);
}

void DraggableBtn::OnPointerUp(PointerEvent event) {
    if (event->isDrag) return Snap();
    if (event->canClick) clickCallback();
}

// To the nearer one of the two edges beside it.
void DraggableBtn::Snap() {
    Vector2 screen = Screen::Size(), place = Vector2(object->Position());
    Vector2 half = object->Size() * (Canvas::Of(object)->ScaleFactor() / 2);
    bool isRight = place.x > screen.x / 2, isUpper = place.y > screen.y / 2;
    float distanceX = (isRight ? std::abs(screen.x - place.x) : place.x) / screen.x;
    float distanceY = (isUpper ? std::abs(screen.y - place.y) : place.y) / screen.y;
    glide = distanceX < distanceY ? MoveWorldXTo(object, isRight ? screen.x - half.x : half.x, 1_s)
                                  : MoveWorldYTo(object, isUpper ? screen.y - half.y : half.y, 1_s);
}
