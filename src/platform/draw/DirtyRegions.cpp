/*
 * Finds what to draw again by comparing a hash for each tile with the one from the list before.
 * Update drives it: the last hashes become `former`, Fill mixes the shapes into the tiles that
 * their bounds touch, Compare gathers the tiles that differ into a few areas, and KeepShapesWhole
 * widens these around rotated shapes. Vertices count y upwards but tiles count rows downwards, so
 * AddQuad flips y on the way in and PixelsOf on the way out.
 */
#include "platform/draw/DirtyRegions.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr int TileSize = 64;
constexpr size_t MaxAreas = 6;  // each is drawn by itself

using Area = DirtyRegions::Area;

// The tiles that a common area would have too many.
int Waste(const Area& a, const Area& b) {
    // Two tiles side by side give 2 - 1 - 1 = 0, two that touch at a corner 4 - 1 - 1 = 2. Areas
    // that overlap can go below zero.
    return a.Union(b).Size() - a.Size() - b.Size();
}

void Add(std::vector<Area>& areas, const Area& area) {
    auto closest = std::min_element(areas.begin(), areas.end(), [&](const Area& a, const Area& b) {
        return Waste(a, area) < Waste(b, area);
    });
    // Once the list is full, the area joins the closest one however much that wastes, which keeps
    // the number within MaxAreas.
    if (closest != areas.end() && (Waste(*closest, area) <= 1 || areas.size() == MaxAreas))
        *closest = closest->Union(area);
    else
        areas.push_back(area);
}

bool IsAxisAligned(const GpuVertex* vertices) {
    for (int i = 0; i < 4; ++i) {
        Vector2 side = vertices[(i + 1) % 4].position - vertices[i].position;
        if (side.x != 0 && side.y != 0) return false;
    }
    return true;
}

}  // namespace

Area DirtyRegions::Area::Union(const Area& o) const {
    return {std::min(left, o.left), std::min(top, o.top), std::max(right, o.right),
            std::max(bottom, o.bottom)};
}

bool DirtyRegions::Area::Intersects(const Area& o) const {
    return left < o.right && o.left < right && top < o.bottom && o.top < bottom;
}

std::vector<Rect> DirtyRegions::Update(const DrawList& list) {
    // Hashes for another size cannot be compared. Forget empties `tiles`, which the swap below
    // turns into `former`, and Compare then reports the whole target.
    if (std::exchange(size, list.size) != list.size) Forget();
    // Rounded up: a height of 1080 takes 17 rows, the last of them partly outside.
    columns = (int(size.x) + TileSize - 1) / TileSize;
    rows = (int(size.y) + TileSize - 1) / TileSize;
    // Has to come before Fill, which overwrites `tiles`.
    std::swap(tiles, former);
    Fill(list);

    int changed = 0;
    std::vector<Rect> result;
    for (const Area& area : KeepShapesWhole(Compare())) {
        changed += area.Size();
        result.push_back(PixelsOf(area));
    }
    // When more than half has changed, one rectangle for the whole target replaces the separate
    // parts.
    if (changed * 2 > columns * rows) return {{0, 0, size.x, size.y}};
    return result;
}

void DirtyRegions::Fill(const DrawList& list) {
    Hash empty;
    empty.Add(std::span(&list.clear, 1));
    tiles.assign(size_t(columns) * rows, empty);
    rotated.clear();
    // Moves along with the quads, so `covers` must list them in the order in which the commands
    // reach them.
    auto cover = list.covers.begin();
    for (const DrawCommand& command : list.commands) {
        uint64_t hash = list.HashOf(command);
        if (command.isSolid) {
            // No bounds are worked out for solid shapes, so they count for the whole target.
            for (Hash& tile : tiles) tile.Add(hash);
            continue;
        }
        for (int quad = command.first; quad < command.first + command.count; ++quad) {
            bool isCover = cover != list.covers.end() && *cover == quad;
            if (isCover) ++cover;
            AddQuad(&list.vertices[size_t(quad) * 4], hash, isCover);
        }
    }
}

void DirtyRegions::AddQuad(const GpuVertex* vertices, uint64_t hash, bool isCover) {
    // HashOf leaves out a command's quads, so the four vertices are mixed in here.
    Hash shape;
    shape.Add(hash);
    shape.Add(std::span(vertices, 4));
    float left = size.x, right = 0, top = size.y, bottom = 0;  // counted downwards from here on
    for (int i = 0; i < 4; ++i) {
        left = std::min(left, vertices[i].position.x);
        right = std::max(right, vertices[i].position.x);
        top = std::min(top, size.y - vertices[i].position.y);
        bottom = std::max(bottom, size.y - vertices[i].position.y);
    }
    // Where it was cut off, it may reach beyond the edge by the smallest of fractions.
    left = std::max(left, 0.0f), right = std::min(right, size.x);
    top = std::max(top, 0.0f), bottom = std::min(bottom, size.y);
    // The exclusive ends are rounded up: a right edge at 130 gives 3, so columns up to 2 belong to
    // it.
    if (!IsAxisAligned(vertices))
        rotated.push_back({int(left) / TileSize, int(top) / TileSize, int(std::ceil(right / TileSize)),
                           int(std::ceil(bottom / TileSize))});
    for (int row = int(top) / TileSize; float(row * TileSize) < bottom; ++row) {
        for (int column = int(left) / TileSize; float(column * TileSize) < right; ++column) {
            Hash& tile = tiles[size_t(row) * columns + column];
            // The last column and row may reach past the target, so there a cover need only reach
            // the target's edge.
            bool isCovered = isCover && left <= float(column * TileSize) && top <= float(row * TileSize) &&
                             right >= std::min(float((column + 1) * TileSize), size.x) &&
                             bottom >= std::min(float((row + 1) * TileSize), size.y);
            // Starting afresh drops what was drawn below, so a change hidden by the cover does not
            // make the tile differ.
            if (isCovered) tile = Hash();
            tile.Add(shape.Value());
        }
    }
}

std::vector<Area> DirtyRegions::Compare() const {
    if (former.size() != tiles.size()) return {{0, 0, columns, rows}};
    std::vector<Area> areas;
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            auto isNew = [&] {
                size_t tile = size_t(row) * columns + column;
                // The check of the column comes first, as the loop below runs on to the end of the
                // row.
                return column < columns && tiles[tile] != former[tile];
            };
            if (!isNew()) continue;
            int first = column;
            while (isNew()) ++column;
            Add(areas, {first, row, column, row + 1});
        }
    }
    return areas;
}

// Mesa's software renderer draws a part of a rotated shape differently from all of it, and with it whatever
// lies in the same tiles.
std::vector<Area> DirtyRegions::KeepShapesWhole(const std::vector<Area>& areas) const {
    std::vector<Area> whole;
    for (Area area : areas) {
        // A grown area may touch further shapes or finished areas, so this repeats until its size
        // stays the same. Finished areas that it swallows leave `whole`, or they would be drawn
        // twice.
        for (int size = 0; size != area.Size();) {
            size = area.Size();
            auto include = [&](const Area& other) {
                bool touches = area.Intersects(other);
                if (touches) area = area.Union(other);
                return touches;
            };
            for (const Area& shape : rotated) include(shape);
            std::erase_if(whole, include);
        }
        whole.push_back(area);
    }
    return whole;
}

Rect DirtyRegions::PixelsOf(const Area& area) const {
    float left = area.left * TileSize, right = std::min(float(area.right * TileSize), size.x);
    // With a height of 1080, row 0 spans 1016 to 1080, and row 16 would span -8 to 56 but is cut
    // off at 0.
    float top = size.y - area.top * TileSize;
    float bottom = std::max(size.y - area.bottom * TileSize, 0.0f);
    return {left, bottom, right - left, top - bottom};
}
