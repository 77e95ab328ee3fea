/*
 * Turns shapes into quads of a draw list, cut to the clip area, and groups them into commands.
 * Quads gather without a command until the state changes, solid vertices come in between or the
 * list is changed; EndCommand then makes one of all since commandStart. SetList therefore has to
 * be called once more after the last shape, or its quads get no command. A mask that SetMask gives
 * counts from the next Use on.
 */
#include "platform/draw/Batch.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "platform/draw/Material.h"
#include "platform/draw/ShaderProgram.h"

namespace {

enum Side { Left, Bottom, Right, Top };

// How far a point lies within one side of the area; below 0 it is outside.
float Within(const Rect& area, Side side, Vector2 p) {
    switch (side) {
        case Left: return p.x - area.x;
        case Bottom: return p.y - area.y;
        case Right: return area.x + area.width - p.x;
        default: return area.y + area.height - p.y;
    }
}

// Always measured from the corner inside, so that both ends of an axis-aligned edge come out exactly alike.
GpuVertex Cut(const GpuVertex& inside, const GpuVertex& outside, float within, float beyond) {
    // The first distance is above 0 and the second below, so t lies between 0 and 1. For an edge
    // from x = 80 to x = -20 and a side at 0, it is 80 / (80 + 20) = 0.8, which gives 80 - 100 *
    // 0.8 = 0.
    float t = within / (within - beyond);
    GpuVertex cut;
    cut.position = inside.position + (outside.position - inside.position) * t;
    cut.uv = inside.uv + (outside.uv - inside.uv) * t;
    for (int i = 0; i < 4; ++i)
        cut.color[i] = uint8_t(std::lround(inside.color[i] + (outside.color[i] - inside.color[i]) * t));
    return cut;
}

// Goes around from the lower left corner, as clipping and the fan need neighbours side by side.
// The rectangle counts y upwards and the texture downwards, so the lower corners get partBottom.
std::array<GpuVertex, 4> CornersOf(const Matrix& transform, const Rect& rect, const Rect& part) {
    float right = rect.x + rect.width, top = rect.y + rect.height;
    float partRight = part.x + part.width, partBottom = part.y + part.height;
    return {{{Vector2(transform.Point({rect.x, rect.y})), {part.x, partBottom}},
             {Vector2(transform.Point({right, rect.y})), {partRight, partBottom}},
             {Vector2(transform.Point({right, top})), {partRight, part.y}},
             {Vector2(transform.Point({rect.x, top})), {part.x, part.y}}}};
}

}  // namespace

void Batch::SetList(DrawList* target) {
    EndCommand();
    list = target;
    // Counted in quads. Those that the list already holds belong to earlier commands.
    commandStart = list ? int(list->vertices.size()) / 4 : 0;
}

void Batch::Use(TextureState texture, const Material* material) {
    // An additive material is left out of the state, so it shares a command with plain pictures;
    // AddWhole marks its vertices instead.
    additive = material && material->shader.empty();
    State next{texture, mask, additive ? nullptr : material};
    if (next == current) return;
    EndCommand();
    current = next;
}

bool Batch::IsOutside(const GpuVertex* shape, int count) const {
    if (clip.width <= 0 || clip.height <= 0) return true;  // it may lie anywhere, even beside the target
    // True only when all points lie beyond the same side. A shape that passes a corner of the area
    // diagonally may give false although nothing of it is visible; AddClipped then ends up with
    // fewer than 3 points.
    for (Side side : {Left, Bottom, Right, Top}) {
        bool anyInside = false;
        for (int i = 0; i < count; ++i) anyInside |= Within(clip, side, shape[i].position) > 0;
        if (!anyInside) return true;
    }
    return false;
}

bool Batch::IsOutside(const Matrix& transform, const Rect& rect) const {
    return IsOutside(CornersOf(transform, rect, {}).data(), 4);
}

void Batch::AddRect(const Matrix& transform, const Rect& rect, const Rect& part, Color color, bool isOpaque) {
    std::array<GpuVertex, 4> shape = CornersOf(transform, rect, part);
    shape[0].SetColor(color);
    for (int i = 1; i < 4; ++i) std::copy_n(shape[0].color, 4, shape[i].color);
    int quad = int(list->vertices.size()) / 4;
    Add(shape.data(), 4);
    // A cover has to fill its quad with full alpha and without a mask or shader. The last
    // condition checks that exactly one quad was added: none is when the rectangle lies outside,
    // and an upright one that is cut still has four corners.
    bool isAxisAligned = transform.x.y == 0 && transform.y.x == 0;
    bool isPlain = !current.material && !current.mask.id && !additive && shape[0].color[3] == 255;
    if (isOpaque && isAxisAligned && isPlain && quad + 1 == int(list->vertices.size()) / 4)
        list->covers.push_back(quad);
}

void Batch::Add(const GpuVertex* shape, int count) {
    float right = clip.x + clip.width, top = clip.y + clip.height;
    bool isWhole = true;
    for (int i = 0; i < count; ++i) {
        Vector2 p = shape[i].position;
        isWhole &= p.x >= clip.x && p.y >= clip.y && p.x <= right && p.y <= top;
    }
    isWhole ? AddWhole(shape, count) : AddClipped(shape, count);
}

void Batch::AddClipped(const GpuVertex* shape, int count) {
    if (IsOutside(shape, count)) return;
    constexpr int most = 16;
    GpuVertex buffers[2][most];
    const GpuVertex* from = shape;
    for (Side side : {Left, Bottom, Right, Top}) {
        // Sides alternate between the two buffers, so a pass never writes into the one it reads
        // from.
        GpuVertex* to = buffers[side % 2];
        int kept = 0;
        // One round adds at most two points, so stopping at 14 keeps within the 16. A convex shape
        // gains no more than one point per side: a rectangle has at most 8 in the end.
        for (int i = 0; i < count && kept < most - 2; ++i) {
            const GpuVertex &a = from[i], &b = from[(i + 1) % count];
            float withinA = Within(clip, side, a.position), withinB = Within(clip, side, b.position);
            // A point right on the side is kept as it is and causes no cut, which would only
            // repeat it.
            if (withinA >= 0) to[kept++] = a;
            if (withinA > 0 && withinB < 0) to[kept++] = Cut(a, b, withinA, withinB);
            if (withinA < 0 && withinB > 0) to[kept++] = Cut(b, a, withinB, withinA);
        }
        from = to;
        count = kept;
    }
    if (count >= 3) AddWhole(from, count);
}

// A fan of quads; the last one may be a triangle.
void Batch::AddWhole(const GpuVertex* shape, int count) {
    // Five points give the quads 0 1 2 3 and 0 3 4 4, where the repeated point makes a triangle.
    // Each quad has four vertices in any case, which the divisions by 4 elsewhere rely on.
    for (int i = 1; i + 1 < count; i += 2) {
        for (int vertex : {0, i, i + 1, std::min(i + 2, count - 1)}) {
            list->vertices.push_back(shape[vertex]);
            if (additive) list->vertices.back().color[3] = 0;  // takes nothing from what lies below
        }
    }
}

void Batch::AddSolid(std::span<const GpuSolidVertex> solid) {
    // What was added before has to get its command first, to keep the order of drawing. For solid
    // vertices, the start and the count are in vertices of their own array, not in quads.
    EndCommand();
    int first = int(list->solid.size());
    list->solid.insert(list->solid.end(), solid.begin(), solid.end());
    AddCommand(first, int(solid.size()), true);
}

void Batch::EndCommand() {
    if (!list) return;
    int end = int(list->vertices.size()) / 4;
    // Changes of state with no shape in between leave no empty command.
    if (end > commandStart) AddCommand(commandStart, end - commandStart, false);
    commandStart = end;
}

void Batch::AddCommand(int first, int count, bool isSolid) {
    // The state is read only when a command ends, so Use may replace it only after EndCommand, and
    // a material has to live until then.
    ShaderProgram& program = programs.For(current.material, current.mask.id);
    list->commands.push_back({current.texture, current.mask, &program, program.UniformsOf(current.material),
                              first, count, isSolid, !current.material && !current.mask.id});
}
