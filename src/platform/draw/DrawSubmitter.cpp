/*
 * Turns a draw list into OpenGL calls for the bound framebuffer. Submit clears, uploads the
 * vertices once and then takes the commands in order: Prepare sets program and textures, after
 * which DrawQuads or DrawSolid draws. SubmitPart gathers the quads that touch an area in `part`
 * and submits that with the scissor on. The index buffer is filled once in the constructor and
 * serves all quads, whose vertices must therefore go around the shape in order.
 */
#include "platform/draw/DrawSubmitter.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>

namespace {

// Mesa's software renderer has a fast path for axis-aligned rectangles. It misses them in draw calls with
// more vertices than it takes in one go.
constexpr int QuadsInCall = 170;

// While a buffer is bound, glVertexAttribPointer takes its last argument as a byte offset in that
// buffer, not as an address.
const void* Offset(size_t offset) {
    return reinterpret_cast<const void*>(offset);
}

// For the bound vertex buffer, whose elements begin with a GpuVertex.
void SetAttributes(size_t start, size_t vertexSize) {
    auto stride = GLsizei(vertexSize);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, stride, Offset(start + offsetof(GpuVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, false, stride, Offset(start + offsetof(GpuVertex, uv)));
    // Normalised, so that the bytes 0 to 255 arrive in the shader as 0 to 1.
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, stride, Offset(start + offsetof(GpuVertex, color)));
}

// Leaves the buffer bound, and replaces what it held before, whatever the size.
template <class T>
void Upload(uint32_t buffer, const std::vector<T>& items) {
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(items.size() * sizeof(T)), items.data(), GL_STREAM_DRAW);
}

// Works on the quad's bounds: a rotated one may be kept needlessly, which costs time but changes
// no pixels, as the scissor cuts it off.
bool Intersects(const GpuVertex* quad, const Rect& area) {
    auto [left, right] =
        std::minmax({quad[0].position.x, quad[1].position.x, quad[2].position.x, quad[3].position.x});
    auto [bottom, top] =
        std::minmax({quad[0].position.y, quad[1].position.y, quad[2].position.y, quad[3].position.y});
    return left < area.x + area.width && right > area.x && bottom < area.y + area.height && top > area.y;
}

}  // namespace

DrawSubmitter::DrawSubmitter() {
    std::vector<uint16_t> indices;
    // Each quad becomes the triangles 0, 1, 2 and 0, 2, 3, moved on by 4 for each quad before it.
    for (int quad = 0; quad < QuadsInCall; ++quad)
        for (int vertex : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(quad * 4 + vertex));
    glGenBuffers(1, &indexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &solidBuffer);
}

DrawSubmitter::~DrawSubmitter() {
    for (uint32_t* buffer : {&vertexBuffer, &solidBuffer, &indexBuffer}) glDeleteBuffers(1, buffer);
}

void DrawSubmitter::Submit(const DrawList& list) {
    const Color& clear = list.clear;
    // Premultiplied like the vertex colours: white with alpha 0.5 clears to 0.5 in all four
    // channels.
    glClearColor(clear.r * clear.a, clear.g * clear.a, clear.b * clear.a, clear.a);
    glClear(GL_COLOR_BUFFER_BIT | (list.hasDepth ? GL_DEPTH_BUFFER_BIT : 0));
    Upload(vertexBuffer, list.vertices);
    // An empty list leaves the old content in place, which no command then reads.
    if (!list.solid.empty()) Upload(solidBuffer, list.solid);
    for (const DrawCommand& command : list.commands) {
        Prepare(list, command, *command.program);
        command.isSolid ? DrawSolid(command) : DrawQuads(list, command);
    }
}

void DrawSubmitter::SubmitPart(const DrawList& list, const Rect& area) {
    part.Begin(list.size, list.clear);
    // Solid vertices are not sorted out by area, so their commands can keep `first` and `count`.
    part.solid = list.solid;
    for (const DrawCommand& command : list.commands) AddToPart(list, command, area);
    // Needed before Submit, whose glClear would otherwise wipe the whole framebuffer.
    glEnable(GL_SCISSOR_TEST);
    glScissor(int(area.x), int(area.y), int(area.width), int(area.height));
    Submit(part);
    glDisable(GL_SCISSOR_TEST);
}

void DrawSubmitter::AddToPart(const DrawList& list, const DrawCommand& command, const Rect& area) {
    if (command.isSolid) return part.commands.push_back(command);

    // `first` and `next` number the quads within `part`: if it holds 10 quads and 3 of this
    // command touch the area, the copy gets first 10 and count 3.
    int first = int(part.vertices.size()) / 4, next = first;
    for (int quad = command.first; quad < command.first + command.count; ++quad) {
        const GpuVertex* vertices = &list.vertices[size_t(quad) * 4];
        if (!Intersects(vertices, area)) continue;
        part.vertices.insert(part.vertices.end(), vertices, vertices + 4);
        // Requires `covers` in ascending order. The new numbers only grow, so those of the part
        // are in order too.
        if (std::binary_search(list.covers.begin(), list.covers.end(), quad)) part.covers.push_back(next);
        ++next;
    }
    // A command without quads in the area would just cost a change of program and textures.
    if (next == first) return;
    part.commands.push_back(command);
    part.commands.back().first = first;
    part.commands.back().count = next - first;
}

// Program and textures.
void DrawSubmitter::Prepare(const DrawList& list, const DrawCommand& command, ShaderProgram& program) {
    float up = list.rowsFromTop ? -1 : 1;
    // Scale and shift for x and y. At a width of 800, x = 0 gives -1 and x = 800 gives 2 - 1 = 1;
    // `up` turns y over when rows count from the top.
    const float toTarget[4] = {2 / list.size.x, up * 2 / list.size.y, -1, -up};
    // The same for 0..1, with y running the other way: the top edge gives 0 unless rows count from
    // the top, where y = 0 does.
    const float toMask[4] = {1 / list.size.x, -up / list.size.y, 0, list.rowsFromTop ? 0.0f : 1.0f};
    program.Use(command.uniforms, toTarget, toMask);
    if (command.mask.id) {
        glActiveTexture(GL_TEXTURE1);
        glBindTexture(GL_TEXTURE_2D, command.mask.id);
        // The bind below must reach unit 0, or it would replace the mask.
        glActiveTexture(GL_TEXTURE0);
    }
    glBindTexture(GL_TEXTURE_2D, command.texture.id);
}

DrawSubmitter::Shortcut DrawSubmitter::ShortcutFor(const DrawList& list, const DrawCommand& command,
                                                   int quad) {
    constexpr float large = 128 * 128;  // pixels; for smaller ones another draw call costs more than it saves
    const GpuVertex* vertices = &list.vertices[size_t(quad) * 4];
    Vector2 across = vertices[2].position - vertices[0].position;
    // A quad of 200 x 100 has 20000 pixels and qualifies, one of 100 x 100 does not. Commands with
    // a material or mask never do, as their own program has to run.
    if (std::abs(across.x * across.y) < large || !command.isPlain) return {};
    auto isWhite = [](const GpuVertex& vertex) {
        return std::all_of(vertex.color, vertex.color + 4, [](int part) { return part == 255; });
    };
    // A cover hides all below it, so it needs no blending. White corners leave the texture's
    // colours unchanged, so the tint can be skipped.
    return {std::binary_search(list.covers.begin(), list.covers.end(), quad),
            std::all_of(vertices, vertices + 4, isWhite)};
}

void DrawSubmitter::DrawQuads(const DrawList& list, const DrawCommand& command) {
    for (int first = command.first, end = command.first + command.count; first < end;) {
        Shortcut shortcut = ShortcutFor(list, command, first);
        // Extends the group while the shortcut stays the same, which saves state changes and keeps
        // the order from bottom to top.
        int next = first + 1;
        while (next < end && ShortcutFor(list, command, next) == shortcut) ++next;
        if (shortcut.isUntinted) Prepare(list, command, untinted);
        if (shortcut.isOpaque) glDisable(GL_BLEND);
        DrawQuads(first, next);
        if (shortcut.isOpaque) glEnable(GL_BLEND);
        // Submit prepares once for each command, so its own program has to be back before the next
        // group.
        if (shortcut.isUntinted) Prepare(list, command, *command.program);
        first = next;
    }
}

void DrawSubmitter::DrawQuads(int first, int end) {
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    for (; first < end; first += QuadsInCall) {
        // Moves the start of the attributes rather than the indices, which cover just the first
        // QuadsInCall quads from there.
        SetAttributes(size_t(first) * 4 * sizeof(GpuVertex), sizeof(GpuVertex));
        glDrawElements(GL_TRIANGLES, std::min(end - first, QuadsInCall) * 6, GL_UNSIGNED_SHORT, nullptr);
    }
}

void DrawSubmitter::DrawSolid(const DrawCommand& command) {
    glBindBuffer(GL_ARRAY_BUFFER, solidBuffer);
    // Starts at 0, as glDrawArrays takes `first` as a vertex number itself.
    SetAttributes(0, sizeof(GpuSolidVertex));
    glVertexAttribPointer(3, 1, GL_FLOAT, false, sizeof(GpuSolidVertex),
                          Offset(offsetof(GpuSolidVertex, depth)));
    glEnableVertexAttribArray(3);
    glEnable(GL_DEPTH_TEST);
    glDrawArrays(GL_TRIANGLES, command.first, command.count);
    // Quads have no depth and rely on their order alone, so the test and the extra attribute are
    // switched off again.
    glDisable(GL_DEPTH_TEST);
    glDisableVertexAttribArray(3);
}
