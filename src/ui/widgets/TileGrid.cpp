/*
 * Shows a long run of numbered places with a few tile objects that are used again. Each Update
 * sets the content's height, lets go of tiles more than one row out of view and fills at most one
 * tile. Refresh only marks tiles as unfilled, and the following updates do the work. A tile let go
 * is hidden, which is also how TakeFree knows it as free. SetUpObjects must come first, as it
 * gives the source and the fill function.
 */
#include "ui/widgets/TileGrid.h"

#include <cmath>

#include "platform/object/Template.h"

REGISTER_CLASS(TileGrid)

void TileGrid::SetUpObjects(SceneObject* newSource, Fill newFill) {
    source = newSource;
    fill = std::move(newFill);
}

void TileGrid::Show(int newCount) {
    count = newCount;
    Refresh();
    // The height has to fit the new count before the scroll position is set; 1 is the top.
    Resize();
    scrollView->SetVerticalPosition(1);
}

void TileGrid::Refresh() {
    for (auto& [place, tile] : shown) tile.isFilled = false;
}

void TileGrid::ScrollTo(int place) {
    float window = scrollView->object->Size().y, room = object->Size().y - window;
    // With a window of 400 and a content of 1400, a tile at -700 has 500 of the 1000 to scroll
    // above the window, which gives 0.5.
    float above = -PlaceOf(place).y - window / 2;
    scrollView->SetVerticalPosition(room > 0 ? 1 - above / room : 1);
}

SceneObject* TileGrid::TileAt(int place) const {
    auto found = shown.find(place);
    return found == shown.end() ? nullptr : found->second.object.Get();
}

// ---- What is in view

void TileGrid::Update() {
    Resize();
    FreeOthers(InView(1));
    // The second call runs only when nothing in view was left to fill, so the row around never
    // delays what the player sees.
    FillOne(InView(0)) || FillOne(InView(1));
}

int TileGrid::Columns() const {
    if (columns) return columns;
    // The last column needs no gap, hence the added spacing: a width of 640 with cells of 200 and
    // gaps of 20 gives 660 / 220 = 3. It is at least 1, since others divide by it.
    return std::max(1, int((object->Size().x + spacing.x) / (cellSize.x + spacing.x)));
}

TileGrid::Range TileGrid::InView(int rowsAround) const {
    float top = object->AnchoredPosition().y - margin;
    int first = int(std::floor(top / RowHeight())) - rowsAround;
    int end = int(std::ceil((top + scrollView->object->Size().y) / RowHeight())) + rowsAround;
    // The end is exclusive. Rows of 220, scrolled by 300 in a window of 600 without margin, give
    // rows 1 to 4; with 3 columns these are places 3 to 14, cut off at `count`.
    return {std::max(first * Columns(), 0), std::min(end * Columns(), count)};
}

Vector2 TileGrid::PlaceOf(int place) const {
    // Three columns give -2, 0 and 2, two give -1 and 1, so the row is centred either way.
    int column = place % Columns() * 2 + 1 - Columns();  // in half steps from the middle
    return {float(column) * (cellSize.x + spacing.x) / 2,
            -margin - float(place / Columns()) * RowHeight() - cellSize.y / 2};
}

// Also when nothing was scrolled: a window may change its shape.
void TileGrid::Resize() {
    int rows = (count + Columns() - 1) / Columns();
    // Rows are rounded up, so 7 tiles in 3 columns take 3. No gap follows the last row, and an
    // empty grid must not get a negative height.
    object->SetHeight(std::max(margin * 2 + float(rows) * RowHeight() - spacing.y, 0.f));
    for (auto& [place, tile] : shown)
        if (tile.object) tile.object->SetAnchoredPosition(PlaceOf(place));
}

void TileGrid::FreeOthers(Range range) {
    // Dropping the entry also forgets isFilled, so a place that comes back into view is filled
    // anew.
    std::erase_if(shown, [&](auto& entry) {
        bool isOther = entry.first < range.first || entry.first >= range.end;
        if (isOther && entry.second.object) entry.second.object->SetActive(false);
        return isOther;
    });
}

bool TileGrid::FillOne(Range range) {
    for (int place = range.first; place < range.end; ++place) {
        Tile& tile = shown[place];
        if (tile.isFilled) continue;
        // Set before `fill` runs, so that a Refresh from within it is not lost.
        tile.isFilled = true;
        if (!tile.object) tile.object = TakeFree();
        tile.object->SetAnchoredPosition(PlaceOf(place));
        tile.object->SetActive(true);
        fill(*tile.object, place);
        return true;
    }
    return false;
}

SceneObject* TileGrid::TakeFree() {
    // Asks for the tile's own state, as a hidden parent must not make tiles in use look free.
    for (const Ref<SceneObject>& tile : tiles)
        if (!tile->IsActiveSelf()) return tile;
    SceneObject* tile = Instantiate(source.Get(), object);
    tile->name = source->name + " " + std::to_string(tiles.size());
    // The upper middle of the content is the origin that PlaceOf counts from.
    tile->SetAnchors({0.5f, 1}, {0.5f, 1});
    tile->SetPivot({0.5f, 0.5f});
    tiles.push_back(tile);
    return tile;
}
