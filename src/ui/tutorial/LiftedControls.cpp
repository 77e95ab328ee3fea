/*
 * Moves controls into another container and later back to where they were. Lift leaves a
 * placeholder with the same place, size and sibling index; PutBack reads from it where the control
 * belongs, then destroys it. A missing placeholder means that there is nowhere to return to.
 */
#include "ui/tutorial/LiftedControls.h"

#include <utility>

#include "platform/ui/LayoutGroup.h"
#include "ui/tutorial/PlaceLike.h"

static void CopyPlace(SceneObject& to, const SceneObject& from) {
    to.SetAnchors(from.AnchorMin(), from.AnchorMax());
    to.SetPivot(from.Pivot());
    to.SetSizeDelta(from.SizeDelta());
    to.SetLocalPosition(from.LocalPosition());
    to.SetLocalRotation(from.LocalRotation());
    to.SetLocalScale(from.LocalScale());
}

void LiftedControls::Lift(SceneObject* control, SceneObject* container) {
    if (!control || control->IsChildOf(container)) return;  // destroyed meanwhile, or named twice

    SceneObject* place = SceneObject::Create(control->name + " (lifted)", control->Parent());
    CopyPlace(*place, *control);
    // Must be read before the control leaves. At index 2 the placeholder takes 2 and pushes the
    // control on, so the neighbours keep their order once it is gone.
    place->SetSiblingIndex(control->SiblingIndex());
    place->AddComponent<LayoutElement>()->preferredSize = control->Size();

    control->SetParent(container, Placement::KeepLocal);
    PlaceLike(*control, *place);
    lifted.push_back({control, place});
}

void LiftedControls::PutBack() {
    // The list is emptied before the loop, so IsEmpty is already true while the controls go back.
    for (const auto& [control, place] : std::exchange(lifted, {})) {
        if (control && place) {
            control->SetParent(place->Parent(), Placement::KeepLocal);
            CopyPlace(*control, *place);
            control->SetSiblingIndex(place->SiblingIndex());
        } else if (control) {
            control->Destroy();
        }
        if (place) place->Destroy();
    }
}
