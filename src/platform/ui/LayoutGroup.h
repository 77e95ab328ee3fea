#pragma once

#include "platform/object/Component.h"
#include "platform/reflect/Enum.h"
#include "platform/ui/Layout.h"

ENUM(ChildAlign, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
     LowerCenter, LowerRight)

struct Padding {
    float left = 0, top = 0, right = 0, bottom = 0;
    FIELDS(left, top, right, bottom)
};

// Arranges its active children in sibling order. Switch it off to move them freely. Widths are settled before
// heights, because a text's height depends on its width. After changing its fields by code, call
// Layout::MarkDirty.
class LayoutGroup : public Component {
public:
    CLASS(LayoutGroup, Component)
    FIELDS(padding, align)
    LayoutGroup() { role = UIRole::LayoutGroup; }

    Padding padding;
    ChildAlign align = ChildAlign::UpperLeft;

    virtual void Arrange(Axis axis) = 0;
    virtual float PreferredLength(Axis axis) = 0;  // what its children need

protected:
    void OnEnable() override;
    void OnDisable() override;

    std::vector<SceneObject*> ArrangedChildren() const;
    float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? padding.left : padding.top; }
    float PaddingAround(Axis axis) const {
        return axis == Axis::Horizontal ? padding.left + padding.right : padding.top + padding.bottom;
    }
    float Room(Axis axis) const;        // inside the padding
    float AlignShare(Axis axis) const;  // 0, 0.5 or 1 of the room that is left goes before the children
};

class LineGroup : public LayoutGroup {
public:
    CLASS(LineGroup, LayoutGroup)
    FIELDS(spacing, fitChildren, stretchChildren)

    bool fitChildren = false;      // gives children the length they prefer; else their own stays
    bool stretchChildren = false;  // across the line

    float Spacing() const { return spacing; }
    void SetSpacing(float spacing);

    void Arrange(Axis axis) override;
    float PreferredLength(Axis axis) override;

protected:
    virtual bool IsRow() const = 0;

private:
    bool IsAlong(Axis axis) const { return (axis == Axis::Horizontal) == IsRow(); }
    void ArrangeAlong(Axis axis);
    void ArrangeAcross(Axis axis);

    float spacing = 0;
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

    Vector2 cellSize{100, 100};
    int columns = 0;  // as many as fit

    Vector2 Spacing() const { return spacing; }

    void Arrange(Axis axis) override;
    float PreferredLength(Axis axis) override;

private:
    int CountColumns(int children) const;
    Vector2 spacing;
};

// Gives its object the size that its group, text or picture prefers.
class ContentFitter : public Component {
public:
    CLASS(ContentFitter, Component)
    FIELDS(width, height)
    ContentFitter() { role = UIRole::ContentFitter; }

    bool width = false, height = true;

    bool Fits(Axis axis) const { return axis == Axis::Horizontal ? width : height; }

protected:
    void OnEnable() override;
};

// Overrides what a layout group assumes of this object.
class LayoutElement : public Component {
public:
    CLASS(LayoutElement, Component)
    FIELDS(ignore, preferredSize, flexible)
    LayoutElement() { role = UIRole::LayoutElement; }

    bool ignore = false;
    Vector2 preferredSize;  // 0: no opinion
    float flexible = 0;     // its share of the room left in a line
};
