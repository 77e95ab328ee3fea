/*
 * Recomputes scale and position every frame, so changes of size or margins are followed. An object
 * of 400 by 200 in a room of 300 by 300 gets the scale 0.75.
 */
#include "ui/widgets/ScaleToFit.h"

#include <algorithm>

REGISTER_CLASS(ScaleToFit)

void ScaleToFit::Fit() {
    Vector2 size = object->Size(), room = object->Parent()->Size();
    float width = room.x - margins.left - margins.right, height = room.y - margins.top - margins.bottom;
    float scale = std::min({1.0f, width / size.x, height / size.y});
    object->SetLocalScale({scale, scale, 1});
    // Uneven margins shift the middle: 40 on the left and 0 on the right move it by 20.
    object->SetAnchoredPosition({(margins.left - margins.right) / 2, (margins.bottom - margins.top) / 2});
}
