#pragma once

#include "platform/object/Component.h"
#include "platform/reflect/Enum.h"

ENUM(ChildAlign, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
     LowerRight)

struct Padding {
    float left = 0, top = 0, right = 0, bottom = 0;
    FIELDS(left, top, right, bottom)
};

// Arranges its active children in sibling order. Switch it off to move them freely.
class LayoutGroup : public Component {
public:
    CLASS(LayoutGroup, Component)
    FIELDS(padding, align)

    Padding padding;
    ChildAlign align = ChildAlign::UpperLeft;

    virtual void Arrange() = 0;
    virtual Vector2 PreferredSize() = 0;  // what its children need

protected:
    void OnEnable() override;
    void OnDisable() override;
};

class LineGroup : public LayoutGroup {
public:
    CLASS(LineGroup, LayoutGroup)
    FIELDS(spacing, fitChildren, stretchChildren)

    float spacing = 0;
    bool fitChildren = false;      // gives children the length they prefer; else their own stays
    bool stretchChildren = false;  // across the line
    void Arrange() override;
    Vector2 PreferredSize() override;

protected:
    virtual bool IsRow() const = 0;
};
class RowGroup : public LineGroup {
public:
    CLASS(RowGroup, LineGroup)
    bool IsRow() const override { return true; }
};
class ColumnGroup : public LineGroup {
public:
    CLASS(ColumnGroup, LineGroup)
    bool IsRow() const override { return false; }
};
class GridGroup : public LayoutGroup {
public:
    CLASS(GridGroup, LayoutGroup)
    FIELDS(cellSize, spacing, columns)

    Vector2 cellSize{100, 100}, spacing;
    int columns = 0;  // as many as fit
    void Arrange() override;
    Vector2 PreferredSize() override;
};

// Gives its object the size that its group or text prefers.
class ContentFitter : public Component {
public:
    CLASS(ContentFitter, Component)
    FIELDS(width, height)

    bool width = false, height = true;
    void Fit();

protected:
    void OnEnable() override;
};

// Overrides what a layout group assumes of this object.
class LayoutElement : public Component {
public:
    CLASS(LayoutElement, Component)
    FIELDS(ignore, preferredSize, flexible)

    bool ignore = false;
    Vector2 preferredSize;  // 0: no opinion
    float flexible = 0;     // its share of the room left in a line
};

class Layout {
public:
    // Lays out `object` and all below it now: sizes read afterwards are final.
    static void Rebuild(SceneObject* object);
    static void MarkDirty(SceneObject* object);
    static Vector2 PreferredSize(SceneObject* object);

    static void UpdateDirty();  // the frame loop's own
};
