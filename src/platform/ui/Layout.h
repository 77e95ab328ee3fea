#pragma once

#include "platform/ui/Graphic.h"

class ContentFitter;
class LayoutElement;
class LayoutGroup;

// Brings groups and fitters up to date. That happens by itself before each drawing; ask for it to read final
// sizes earlier.
class Layout {
public:
    // Lays out `object` and all below it now: sizes read afterwards are final.
    static void Rebuild(SceneObject* object);
    static void MarkDirty(SceneObject* object);

    static void UpdateDirty();  // called by the frame loop only

    // ---- For layout groups
    // What its group, text or picture asks for; 0 when there is none.
    static float PreferredLength(SceneObject* object, Axis axis);
    // What a child takes in its parent's group: as preferred when `fit` or when it fits itself, else as it
    // is.
    static float ChildLength(SceneObject* child, Axis axis, bool fit);
    // Puts a child `start` units from its parent's left or upper edge.
    static void Place(SceneObject* child, Axis axis, float start, float length);
};

// The layout components of one object; null are those that are missing or switched off.
struct LayoutParts {
    explicit LayoutParts(const SceneObject* object);

    LayoutGroup* group = nullptr;
    ContentFitter* fitter = nullptr;
    LayoutElement* element = nullptr;
};
