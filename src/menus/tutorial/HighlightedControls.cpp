/*
 * Lifts controls into another container and puts them back later. Highlight leaves a placeholder
 * in the old parent and hangs the control in a frame. Follow has to be called repeatedly, to pass
 * on what the layout does to the placeholder. Restore learns the old parent and sibling index from
 * the placeholder before it destroys the helpers. The references in the shared list may become
 * null in between.
 */
#include "menus/tutorial/HighlightedControls.h"

#include <utility>

#include "menus/tutorial/MatchTransform.h"
#include "platform/ui/LayoutGroup.h"

// An object that takes as much room in its parent as `control` does.
static SceneObject* CreatePlaceholder(const SceneObject& control) {
    SceneObject* placeholder = SceneObject::Create(control.name + " (placeholder)", control.Parent());
    placeholder->SetActive(control.IsActiveSelf());
    placeholder->SetAnchors(control.AnchorMin(), control.AnchorMax());
    placeholder->SetPivot(control.Pivot());
    placeholder->SetSizeDelta(control.SizeDelta());
    placeholder->SetAnchoredPosition(control.AnchoredPosition());

    auto element = placeholder->AddComponent<LayoutElement>();
    element->preferredSize = control.Size();
    if (auto own = control.GetComponent<LayoutElement>()) {
        element->ignore = own->ignore;
        element->flexible = own->flexible;
    }
    placeholder->SetSiblingIndex(control.SiblingIndex());
    return placeholder;
}

void HighlightedControls::Highlight(SceneObject* control, SceneObject* container) {
    // Destroyed meanwhile, on no canvas, or named twice
    if (!control || !control->Parent() || control->IsChildOf(container)) return;

    SceneObject* placeholder = CreatePlaceholder(*control);
    SceneObject* frame = SceneObject::Create(control->name + " (frame)", container);
    MatchTransform(*frame, *placeholder->Parent());
    control->SetParent(frame, Placement::KeepLocal);
    highlighted.push_back({control, placeholder, frame, placeholder->AnchoredPosition()});
}

void HighlightedControls::Follow() {
    for (auto& [control, placeholder, frame, position] : highlighted) {
        if (!control || !placeholder || !frame) continue;
        MatchTransform(*frame, *placeholder->Parent());
        // If the group moves the placeholder from (10, 0) to (10, -30), the control moves down by
        // 30 as well. Adding only the difference keeps the offset of a running animation, which a
        // plain assignment would wipe out.
        Vector2 former = std::exchange(position, placeholder->AnchoredPosition());
        control->SetAnchoredPosition(control->AnchoredPosition() + position - former);  // its group moved it
    }
}

void HighlightedControls::Restore() {
    // The list is emptied first, so a second call finds nothing to do.
    for (const auto& [control, placeholder, frame, position] : std::exchange(highlighted, {})) {
        if (control && placeholder) {
            control->SetParent(placeholder->Parent(), Placement::KeepLocal);
            control->SetSiblingIndex(placeholder->SiblingIndex());
        }
        if (placeholder) placeholder->Destroy();
        if (frame) frame->Destroy();
    }
}
