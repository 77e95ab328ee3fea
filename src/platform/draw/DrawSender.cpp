/*
 * Turns a list into OpenGL calls for the bound target. Send clears, uploads the corners once and
 * then goes through the runs in order, with Prepare setting program and textures before DrawQuads
 * or DrawSolid. SendPart first copies what touches an area into `part` and sends that under a
 * scissor. The buffers are made in the constructor and deleted in the destructor, so both need a
 * current GL context.
 */
#include "platform/draw/DrawSender.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>

namespace {

// Mesa's software renderer has a fast way for upright rectangles. It misses them in calls with more corners
// than it takes in one go.
constexpr int QuadsInCall = 170;

// With a buffer bound, GL reads the pointer argument as a distance in bytes from the buffer's
// start.
const void* Offset(size_t offset) {
    return reinterpret_cast<const void*>(offset);
}

// Tells where the corners lie in the bound buffer, whose elements begin with a GpuVertex.
void SetAttributes(size_t start, size_t cornerSize) {
    auto stride = GLsizei(cornerSize);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, stride, Offset(start + offsetof(GpuVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, stride, Offset(start + offsetof(GpuVertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, stride, Offset(start + offsetof(GpuVertex, color)));
}

// Replaces the buffer's whole content and leaves it bound to GL_ARRAY_BUFFER.
template <class T>
void Upload(uint32_t buffer, const std::vector<T>& items) {
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(items.size() * sizeof(T)), items.data(), GL_STREAM_DRAW);
}

// Compares the quad's bounding box, so a rotated quad may pass without showing in the area. Merely
// touching edges do not count.
bool Intersects(const GpuVertex* quad, const Rect& area) {
    auto [left, right] =
        std::minmax({quad[0].position.x, quad[1].position.x, quad[2].position.x, quad[3].position.x});
    auto [bottom, top] =
        std::minmax({quad[0].position.y, quad[1].position.y, quad[2].position.y, quad[3].position.y});
    return left < area.x + area.width && right > area.x && bottom < area.y + area.height && top > area.y;
}

}  // namespace

DrawSender::DrawSender() {
    std::vector<uint16_t> indices;
    // Two triangles for each quad, sharing the diagonal from 0 to 2; the second quad gets 4, 5, 6,
    // 4, 6, 7. The highest index is 679, well within 16 bits.
    for (int quad = 0; quad < QuadsInCall; ++quad)
        for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(quad * 4 + corner));
    glGenBuffers(1, &indexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &cornerBuffer);
    glGenBuffers(1, &solidBuffer);
}

DrawSender::~DrawSender() {
    for (uint32_t* buffer : {&cornerBuffer, &solidBuffer, &indexBuffer}) glDeleteBuffers(1, buffer);
}

void DrawSender::Send(const DrawList& list) {
    const Color& clear = list.clear;
    // Multiplied by alpha to match the premultiplied colours of the corners.
    glClearColor(clear.r * clear.a, clear.g * clear.a, clear.b * clear.a, clear.a);
    glClear(GL_COLOR_BUFFER_BIT | (list.hasDepth ? GL_DEPTH_BUFFER_BIT : 0));
    Upload(cornerBuffer, list.corners);
    if (!list.solid.empty()) Upload(solidBuffer, list.solid);
    for (const DrawCommand& run : list.runs) {
        Prepare(list, run, *run.program);
        run.isSolid ? DrawSolid(run) : DrawQuads(list, run);
    }
}

void DrawSender::SendPart(const DrawList& list, const Rect& area) {
    part.Begin(list.size, list.clear);
    // Copied whole, so that `first` in the solid runs still points to the right corners.
    part.solid = list.solid;
    for (const DrawCommand& run : list.runs) AddToPart(list, run, area);
    // The scissor limits glClear as well, which is why the rest of the target survives Send.
    glEnable(GL_SCISSOR_TEST);
    glScissor(int(area.x), int(area.y), int(area.width), int(area.height));
    Send(part);
    glDisable(GL_SCISSOR_TEST);
}

void DrawSender::AddToPart(const DrawList& list, const DrawCommand& run, const Rect& area) {
    if (run.isSolid) return part.runs.push_back(run);

    int first = int(part.corners.size()) / 4, next = first;
    for (int quad = run.first; quad < run.first + run.count; ++quad) {
        const GpuVertex* corners = &list.corners[size_t(quad) * 4];
        if (!Intersects(corners, area)) continue;
        part.corners.insert(part.corners.end(), corners, corners + 4);
        // Quads get new numbers in the part, so covers are translated. They are added in ascending
        // order, which the binary search in ShortcutFor relies on.
        if (std::binary_search(list.covers.begin(), list.covers.end(), quad)) part.covers.push_back(next);
        ++next;
    }
    if (next == first) return;
    part.runs.push_back(run);
    part.runs.back().first = first;
    part.runs.back().count = next - first;
}

// Program and textures.
void DrawSender::Prepare(const DrawList& list, const DrawCommand& run, ShaderProgram& program) {
    float up = list.rowsFromTop ? -1 : 1;
    // Scales, then shifts: x from 0 to the width becomes -1 to 1, and so does y, or 1 to -1 when
    // rows count from the top.
    const float toTarget[4] = {2 / list.size.x, up * 2 / list.size.y, -1, -up};
    const float maskPlace[4] = {1 / list.size.x, -up / list.size.y, 0, list.rowsFromTop ? 0.0f : 1.0f};
    program.Use(run.settings, toTarget, maskPlace);
    if (run.mask.id) {
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, run.mask.id);
        // Back to unit 0, where the run's own texture is bound next.
        glActiveTexture(GL_TEXTURE0);
    }
    glBindTexture(GL_TEXTURE_2D, run.texture.id);
}

DrawSender::Shortcut DrawSender::ShortcutFor(const DrawList& list, const DrawCommand& run, int quad) {
    constexpr float large = 128 * 128;  // pixels; for smaller ones another call costs more than it saves
    const GpuVertex* corners = &list.corners[size_t(quad) * 4];
    // Corners 0 and 2 lie opposite each other, so for an upright quad the product of the
    // differences is its area.
    Vector2 across = corners[2].position - corners[0].position;
    if (std::abs(across.x * across.y) < large || !run.isPlain) return {};
    auto isWhite = [](const GpuVertex& corner) {
        return std::all_of(corner.color, corner.color + 4, [](int part) { return part == 255; });
    };
    return {std::binary_search(list.covers.begin(), list.covers.end(), quad),
            std::all_of(corners, corners + 4, isWhite)};
}

void DrawSender::DrawQuads(const DrawList& list, const DrawCommand& run) {
    // Joins neighbouring quads with the same shortcut into one call. Quads are not reordered,
    // since later ones lie on top.
    for (int first = run.first, end = run.first + run.count; first < end;) {
        Shortcut shortcut = ShortcutFor(list, run, first);
        int next = first + 1;
        while (next < end && ShortcutFor(list, run, next) == shortcut) ++next;
        if (shortcut.isUntinted) Prepare(list, run, untinted);
        if (shortcut.isOpaque) glDisable(GL_BLEND);
        DrawQuads(first, next);
        // Blending counts as switched on between groups, so it has to be restored for those that
        // mix with what is below.
        if (shortcut.isOpaque) glEnable(GL_BLEND);
        // The next group may need the run's own program again.
        if (shortcut.isUntinted) Prepare(list, run, *run.program);
        first = next;
    }
}

void DrawSender::DrawQuads(int first, int end) {
    glBindBuffer(GL_ARRAY_BUFFER, cornerBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    for (; first < end; first += QuadsInCall) {
        // The indices begin at 0 in each call, so the attributes move on instead: 400 quads go out
        // as 170, 170 and 60.
        SetAttributes(size_t(first) * 4 * sizeof(GpuVertex), sizeof(GpuVertex));
        glDrawElements(GL_TRIANGLES, std::min(end - first, QuadsInCall) * 6, GL_UNSIGNED_SHORT, nullptr);
    }
}

void DrawSender::DrawSolid(const DrawCommand& run) {
    glBindBuffer(GL_ARRAY_BUFFER, solidBuffer);
    SetAttributes(0, sizeof(GpuSolidVertex));
    glVertexAttribPointer(3, 1, GL_FLOAT, false, sizeof(GpuSolidVertex),
                          Offset(offsetof(GpuSolidVertex, depth)));
    // On just for solid corners, as the elements of the other buffer hold no depth.
    glEnableVertexAttribArray(3);
    glEnable(GL_DEPTH_TEST);
    glDrawArrays(GL_TRIANGLES, run.first, run.count);
    glDisable(GL_DEPTH_TEST);
    glDisableVertexAttribArray(3);
}
