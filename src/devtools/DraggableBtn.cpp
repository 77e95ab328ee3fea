/*
 * Moves an object along with the pointer, and decides on release whether that was a click or a
 * drag. The press stores the position that both the dragging and this decision start from; a drag
 * ends in a glide to an edge.
 */
#include "devtools/DraggableBtn.h"

#include <cmath>

#include "platform/base/Screen.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Input.h"

REGISTER_CLASS(DraggableBtn)

void DraggableBtn::OnPointerDown(PointerEvent event) {
    // A glide that still runs would pull the button away from the pointer.
    glide.Kill();
    startPos = Vector2(object->Position());
    delta = startPos - event->position;
}

void DraggableBtn::OnPointerDrag(PointerEvent event) {
    object->SetPosition(event->position + delta);
}

void DraggableBtn::OnPointerUp(PointerEvent event) {
    // Only start and end count, so a drag that comes back to its start can still be a click.
    if (!TestValidClick(startPos, Vector2(object->Position()))) return Snap();
    if (event->canClick) clickCallback();
}

bool DraggableBtn::TestValidClick(Vector2 start, Vector2 end) {
    Vector2 way = end - start;
    float slip = Input::DragThreshold(2);
    return std::abs(way.x) < slip && std::abs(way.y) < slip;
}

// To the nearer one of the two edges beside it.
void DraggableBtn::Snap() {
    Vector2 screen = Screen::Size(), place = Vector2(object->Position());
    Vector2 half = object->Size() * (Canvas::Of(object)->ScaleFactor() / 2);
    bool isRight = place.x > screen.x / 2, isUpper = place.y > screen.y / 2;
    // Distances are shares of the screen: at (300, 1700) on 1000 x 2000 they are 0.3 and 0.15, so
    // it glides to the upper edge. On a tie it moves vertically.
    float distanceX = (isRight ? std::abs(screen.x - place.x) : place.x) / screen.x;
    float distanceY = (isUpper ? std::abs(screen.y - place.y) : place.y) / screen.y;
    glide = distanceX < distanceY ? MoveWorldXTo(object, isRight ? screen.x - half.x : half.x, 1_s)
                                  : MoveWorldYTo(object, isUpper ? screen.y - half.y : half.y, 1_s);
}
