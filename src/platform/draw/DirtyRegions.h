#pragma once

#include "platform/draw/DrawList.h"
#include "platform/draw/Hash.h"

// Damage tracking: finds the dirty regions, the parts of the screen that a draw list would make different
// from the one before. They consist of tiles of 64 x 64 pixels, counted from the upper left: Mesa's software
// renderer works in the same ones, and so draws exactly the same pixels whether it is asked for a few of them
// or for all.
class DirtyRegions {
public:
    struct Area {
        int left, top, right, bottom;  // in tiles; right and bottom are exclusive

        int Size() const { return (right - left) * (bottom - top); }
        Area Union(const Area& o) const;
        bool Intersects(const Area& o) const;
    };

    // The parts that are different now, as few rectangles of whole pixels.
    std::vector<Rect> Update(const DrawList& list);
    void Forget() { tiles.clear(); }  // everything is different next time

private:
    void Fill(const DrawList& list);
    void AddQuad(const GpuVertex* vertices, uint64_t hash, bool isCover);
    std::vector<Area> Compare() const;
    std::vector<Area> KeepShapesWhole(const std::vector<Area>& areas) const;
    Rect PixelsOf(const Area& area) const;

    Vector2 size;
    int columns = 0, rows = 0;
    std::vector<Hash> tiles, former;  // of all that shows in each, row by row
    std::vector<Area> rotated;        // the areas of rotated shapes
};
