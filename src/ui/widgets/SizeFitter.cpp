/*
 * Measures the Text on its object anew in each LateUpdate; without a Text it does nothing.
 */
#include "ui/widgets/SizeFitter.h"

#include "platform/ui/Text.h"

REGISTER_CLASS(SizeFitter)

void SizeFitter::LateUpdate() {
    auto text = GetComponent<Text>();
    if (!text) return;
    object->SetWidth(text->PreferredWidth());
    object->SetHeight(text->PreferredHeight());  // at the new width
}
