/*
 * Recomputes one scale for both axes in each LateUpdate, from the parent's size and its own
 * unscaled one.
 */
#include "platform/ui/CoverParent.h"

#include "platform/ui/Image.h"

REGISTER_CLASS(CoverParent)

void CoverParent::LateUpdate() {
    Image* image = object->GetComponent<Image>();
    if (image && image->keepAspect) image->SetNativeSize();
    Rect box = object->Parent()->LocalRect(), own = object->LocalRect();
    if (own.width <= 0 || own.height <= 0) return;
    float x = box.width / own.width, y = box.height / own.height;
    // A 200x100 parent over a 100x100 object gives 2 and 1: Inside takes 1, otherwise 2.
    float scale = fit == PictureFit::Inside ? std::min(x, y) : std::max(x, y);
    object->SetLocalScale({scale, scale, 1});
}
