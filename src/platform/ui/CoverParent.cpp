#include "platform/ui/CoverParent.h"

#include "platform/ui/Image.h"

REGISTER_CLASS(CoverParent)

void CoverParent::LateUpdate() {
    Image* image = object->GetComponent<Image>();
    if (image && image->keepAspect) image->SetNativeSize();
    Rect box = object->Parent()->LocalRect(), own = object->LocalRect();
    if (own.width <= 0 || own.height <= 0) return;
    float scale = std::max(box.width / own.width, box.height / own.height);
    object->SetLocalScale({scale, scale, 1});
}
