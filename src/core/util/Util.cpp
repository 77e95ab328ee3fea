/*
 * Makes an image fully transparent or fully opaque through its alpha.
 */
#include "core/util/Util.h"

#include "platform/ui/Graphic.h"

void Util::SetAlphaZero(Graphic* image) {
    image->SetAlpha(0);
}

void Util::SetAlphaOne(Graphic* image) {
    image->SetAlpha(1);
}
