#include "menus/tutorial/HighlightedControls.h"

#include <utility>

#include "menus/tutorial/MatchTransform.h"
#include "platform/ui/LayoutGroup.h"

// An object that takes as much room in its parent as `control` does.
static SceneObject* KeepPlaceOf(const SceneObject& control) {
    SceneObject* place = SceneObject::Create(control.name + " (lifted)", control.Parent());
    place->SetActive(control.IsActiveSelf());
    place->SetAnchors(control.AnchorMin(), control.AnchorMax());
    place->SetPivot(control.Pivot());
    place->SetSizeDelta(control.SizeDelta());
    place->SetAnchoredPosition(control.AnchoredPosition());

    auto element = place->AddComponent<LayoutElement>();
    element->preferredSize = control.Size();
    if (auto own = control.GetComponent<LayoutElement>()) {
        element->ignore = own->ignore;
        element->flexible = own->flexible;
    }
    place->SetSiblingIndex(control.SiblingIndex());
    return place;
}

void HighlightedControls::Lift(SceneObject* control, SceneObject* container) {
    // Destroyed meanwhile, on no canvas, or named twice
    if (!control || !control->Parent() || control->IsChildOf(container)) return;

    SceneObject* place = KeepPlaceOf(*control);
    SceneObject* frame = SceneObject::Create(control->name + " (frame)", container);
    MatchTransform(*frame, *place->Parent());
    control->SetParent(frame, Placement::KeepLocal);
    lifted.push_back({control, place, frame, place->AnchoredPosition()});
}

void HighlightedControls::Follow() {
    for (auto& [control, place, frame, position] : lifted) {
        if (!control || !place || !frame) continue;
        MatchTransform(*frame, *place->Parent());
        Vector2 former = std::exchange(position, place->AnchoredPosition());
        control->SetAnchoredPosition(control->AnchoredPosition() + position - former);  // its group moved it
    }
}

void HighlightedControls::PutBack() {
    for (const auto& [control, place, frame, position] : std::exchange(lifted, {})) {
        if (control && place) {
            control->SetParent(place->Parent(), Placement::KeepLocal);
            control->SetSiblingIndex(place->SiblingIndex());
        }
        if (place) place->Destroy();
        if (frame) frame->Destroy();
    }
}
