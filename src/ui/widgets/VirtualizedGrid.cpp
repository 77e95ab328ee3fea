/*
 * Keeps tile objects for the indices near the visible part of a scroll view and recycles the
 * others. Each frame Update sizes the content, hides the tiles that left the range and fills
 * missing ones within a budget. SetUpObjects has to come before the first fill, since it stores
 * the template and the function that FillSome uses.
 */
#include "ui/widgets/VirtualizedGrid.h"

#include <cmath>

#include "platform/object/Template.h"

REGISTER_CLASS(VirtualizedGrid)

void VirtualizedGrid::SetUpObjects(SceneObject* newSource, Fill newFill) {
    source = newSource;
    fill = std::move(newFill);
}

void VirtualizedGrid::SetCount(int newCount) {
    count = newCount;
    Refresh();
    Resize();
}

void VirtualizedGrid::Show(int newCount) {
    SetCount(newCount);
    Window().SetVerticalPosition(1);
    FreeOthers(InView(1));
}

void VirtualizedGrid::Refresh() {
    // Nothing is filled here: the next Update does it, within its budget.
    for (auto& [index, tile] : shown) tile.isFilled = false;
}

void VirtualizedGrid::ScrollTo(int index) {
    ScrollDown(-PositionOf(index).y - Window().object->Size().y / 2);
}

void VirtualizedGrid::ScrollDown(float way) {
    Resize();
    float room = object->Size().y - Window().object->Size().y;
    // Position 1 is the top. With content 1000 high, a window of 400 and a way of 150, room is 600
    // and the position 0.75.
    Window().SetVerticalPosition(room > 0 ? 1 - way / room : 1);
}

SceneObject* VirtualizedGrid::TileAt(int index) const {
    auto found = shown.find(index);
    return found == shown.end() ? nullptr : found->second.object.Get();
}

// ---- What is in view

void VirtualizedGrid::Update() {
    Resize();
    FreeOthers(InView(1));
    // Visible rows come first; what is left of the budget goes to one more row above and below.
    FillSome(InView(1), FillSome(InView(0), fillsOfFrame));
}

ScrollView& VirtualizedGrid::Window() {
    if (!scrollView) scrollView = object->GetComponentInParents<ScrollView>();
    return *scrollView;
}

int VirtualizedGrid::Columns() const {
    if (columns) return columns;
    // The last column has no spacing after it, so one is added: (620 + 10) / (200 + 10) gives 3.
    return std::max(1, int((object->Size().x + spacing.x) / (cellSize.x + spacing.x)));
}

VirtualizedGrid::Range VirtualizedGrid::InView(int rowsAround) {
    float top = object->AnchoredPosition().y - margin;
    int first = int(std::floor(top / RowHeight())) - rowsAround;
    int end = int(std::ceil((top + Window().object->Size().y) / RowHeight())) + rowsAround;
    return {std::max(first * Columns(), 0), std::min(end * Columns(), count)};
}

Vector2 VirtualizedGrid::PositionOf(int index) const {
    // Three columns give -2, 0 and 2; two give -1 and 1.
    int column = index % Columns() * 2 + 1 - Columns();  // in half steps from the middle
    return {float(column) * (cellSize.x + spacing.x) / 2,
            -margin - float(index / Columns()) * RowHeight() - cellSize.y / 2};
}

// Also when nothing was scrolled: a window may change its shape.
void VirtualizedGrid::Resize() {
    // Rounds up: 7 slots in 3 columns need 3 rows.
    int rows = (SlotCount() + Columns() - 1) / Columns();
    object->SetHeight(std::max(margin * 2 + float(rows) * RowHeight() - spacing.y, 0.f));
    for (auto& [index, tile] : shown)
        if (tile.object) tile.object->SetAnchoredPosition(PositionOf(index));
}

void VirtualizedGrid::FreeOthers(Range range) {
    std::erase_if(shown, [&](auto& entry) {
        bool isOther = entry.first < range.first || entry.first >= range.end;
        // A tile whose object is gone loses its entry but is not kept for reuse.
        if (!isOther || !entry.second.object) return isOther;
        entry.second.object->SetActive(false);
        unused.push_back(entry.second.object);
        return true;
    });
}

int VirtualizedGrid::FillSome(Range range, int effort) {
    for (int index = range.first; index < range.end && effort > 0; ++index) {
        Tile& tile = shown[index];
        if (tile.isFilled) continue;
        tile.isFilled = true;
        --effort;
        if (!tile.object) tile.object = TakeUnused();
        if (!tile.object) {
            tile.object = MakeTile();
            // Ends the filling for this frame, in the second range too.
            effort = 0;
        }
        tile.object->SetAnchoredPosition(PositionOf(index));
        tile.object->SetActive(true);
        fill(*tile.object, index);
    }
    return effort;
}

SceneObject* VirtualizedGrid::TakeUnused() {
    if (unused.empty()) return nullptr;
    SceneObject* tile = unused.back();
    unused.pop_back();
    return tile;
}

SceneObject* VirtualizedGrid::MakeTile() {
    SceneObject* tile = Instantiate(source.Get(), object);
    tile->name = source->name + " " + std::to_string(made++);
    tile->SetAnchors({0.5f, 1}, {0.5f, 1});
    tile->SetPivot({0.5f, 0.5f});
    return tile;
}
