#include "platform/ui/LayoutGroup.h"

#include <algorithm>
#include <cmath>

REGISTER_CLASS(LayoutGroup)
REGISTER_CLASS(LineGroup)
REGISTER_CLASS(RowGroup)
REGISTER_CLASS(ColumnGroup)
REGISTER_CLASS(GridGroup)
REGISTER_CLASS(ContentFitter)
REGISTER_CLASS(LayoutElement)

void LayoutGroup::OnEnable() {
    Layout::MarkDirty(object);
}
void LayoutGroup::OnDisable() {
    Layout::MarkDirty(object);
}
void ContentFitter::OnEnable() {
    Layout::MarkDirty(object);
}

std::vector<SceneObject*> LayoutGroup::ArrangedChildren() const {
    std::vector<SceneObject*> arranged;
    for (SceneObject* child : object->ChildList()) {
        if (!child->IsActiveSelf()) continue;
        LayoutElement* element = LayoutParts(child).element;
        if (!element || !element->ignore) arranged.push_back(child);
    }
    return arranged;
}

float LayoutGroup::Room(Axis axis) const {
    Vector2 size = object->Size();
    return (axis == Axis::Horizontal ? size.x : size.y) - PaddingAround(axis);
}

float LayoutGroup::AlignShare(Axis axis) const {
    int index = axis == Axis::Horizontal ? int(align) % 3 : int(align) / 3;
    return float(index) / 2;
}

// ---- Rows and columns

void LineGroup::SetSpacing(float newSpacing) {
    spacing = newSpacing;
    Layout::MarkDirty(object);
}

float LineGroup::PreferredLength(Axis axis) {
    float sum = 0, longest = 0;
    std::vector<SceneObject*> children = ArrangedChildren();
    for (SceneObject* child : children) {
        float length = Layout::ChildLength(child, axis, IsAlong(axis) ? fitChildren : stretchChildren);
        sum += length;
        longest = std::max(longest, length);
    }
    if (!IsAlong(axis)) return longest + PaddingAround(axis);
    return sum + spacing * float(std::max<int>(int(children.size()) - 1, 0)) + PaddingAround(axis);
}

void LineGroup::Arrange(Axis axis) {
    if (IsAlong(axis))
        ArrangeAlong(axis);
    else
        ArrangeAcross(axis);
}

void LineGroup::ArrangeAcross(Axis axis) {
    float room = Room(axis);
    for (SceneObject* child : ArrangedChildren()) {
        float length = stretchChildren ? room : Layout::ChildLength(child, axis, false);
        Layout::Place(child, axis, PaddingBefore(axis) + (room - length) * AlignShare(axis), length);
    }
}

void LineGroup::ArrangeAlong(Axis axis) {
    struct Item {
        SceneObject* object;
        float length, flexible;
    };
    std::vector<Item> items;
    float left = Room(axis), shares = 0;
    for (SceneObject* child : ArrangedChildren()) {
        LayoutElement* element = LayoutParts(child).element;
        Item item{child, Layout::ChildLength(child, axis, fitChildren), element ? element->flexible : 0};
        if (item.flexible > 0) item.length = Layout::PreferredLength(child, axis);
        left -= item.length + (items.empty() ? 0 : spacing);
        shares += item.flexible;
        items.push_back(item);
    }

    float start = PaddingBefore(axis) + (shares > 0 ? 0 : left * AlignShare(axis));
    for (const Item& item : items) {
        float length = item.length + (shares > 0 ? std::max(left, 0.0f) * item.flexible / shares : 0);
        Layout::Place(item.object, axis, start, length);
        start += length + spacing;
    }
}

// ---- Grids

int GridGroup::CountColumns(int children) const {
    int count = columns;
    if (count <= 0) {
        float step = std::max(cellSize.x + spacing.x, 1.0f);
        count = int(std::clamp((Room(Axis::Horizontal) + spacing.x + 0.01f) / step, 1.0f, 10000.0f));
    }
    return std::clamp(count, 1, std::max(children, 1));
}

float GridGroup::PreferredLength(Axis axis) {
    int children = int(ArrangedChildren().size());
    if (children == 0) return PaddingAround(axis);
    int inRow = CountColumns(children);
    float count = float(axis == Axis::Horizontal ? inRow : (children + inRow - 1) / inRow);
    float cell = axis == Axis::Horizontal ? cellSize.x : cellSize.y;
    float gap = axis == Axis::Horizontal ? spacing.x : spacing.y;
    return count * cell + (count - 1) * gap + PaddingAround(axis);
}

void GridGroup::Arrange(Axis axis) {
    std::vector<SceneObject*> children = ArrangedChildren();
    int inRow = CountColumns(int(children.size()));
    float cell = axis == Axis::Horizontal ? cellSize.x : cellSize.y;
    float gap = axis == Axis::Horizontal ? spacing.x : spacing.y;
    float left = Room(axis) + PaddingAround(axis) - PreferredLength(axis);
    float start = PaddingBefore(axis) + left * AlignShare(axis);
    for (int i = 0; i < int(children.size()); ++i) {
        int index = axis == Axis::Horizontal ? i % inRow : i / inRow;
        Layout::Place(children[i], axis, start + float(index) * (cell + gap), cell);
    }
}
