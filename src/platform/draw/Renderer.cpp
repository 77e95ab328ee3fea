/*
 * Records what a frame draws and sends it to OpenGL ES when the frame ends. Begin puts a target on
 * a stack, the drawing calls turn sprites, text and triangles into vertices that the batch writes
 * to that target's list, and End submits the list to a RenderTexture or, where it changed, to the
 * screen. Targets may nest: an inner one suspends the outer one until its End. Everything hangs on
 * the one State that Start creates in a current graphics context and Stop destroys; without it the
 * calls return early or give empty results.
 */
#include "platform/draw/Renderer.h"

#include <GLES2/gl2.h>
#include <SDL_video.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "platform/draw/Atlas.h"
#include "platform/draw/Batch.h"
#include "platform/draw/DirtyRegions.h"
#include "platform/draw/DrawSubmitter.h"
#include "platform/draw/GpuTexture.h"
#include "platform/draw/ShaderProgram.h"
#include "platform/draw/ShaderWarmup.h"
#include "platform/draw/SpriteCache.h"
#include "platform/draw/TextDrawing.h"

namespace {

constexpr float DepthRange = 16384;  // pixels; 16 bits then tell a quarter of one

// One level of nested drawing. Clips and mask are kept here as well as in the batch, so that
// ContinueTarget can restore them when an inner target ends.
struct Target {
    RenderTexture* texture;   // null: the screen
    std::vector<Rect> clips;  // the first is the whole target
    TextureState mask;
    DrawList ownList;  // the screen's is kept
};

// The order of the members matters: the batch refers to the programs, and the texts to atlas and
// batch, so these have to be built earlier and destroyed later.
struct State {
    Atlas atlas;
    ShaderPrograms programs;
    Batch batch{programs};
    TextDrawing texts{atlas, batch};
    DrawSubmitter submitter;
    ShaderWarmup warmup;
    std::vector<Target> targets;
    DrawList screen;  // the last frame
    DirtyRegions dirtyRegions;
    bool isBackBufferValid = false;  // the last frame can still be read and be drawn over
    Rect dirtyRect;                  // see TakeDirtyRect
    // `commands` counts up over all targets until the screen ends; `drawCalls` is the total of the
    // last complete frame.
    int commands = 0, drawCalls = 0;
};

std::unique_ptr<State> state;

bool IsDrawing() {
    return state && !state->targets.empty();
}

// The screen's list outlives its frame, because DrawWholeScreen may have to submit it again, for
// example for ReadScreen.
DrawList& ListOf(Target& target) {
    return target.texture ? target.ownList : state->screen;
}

// Hands the innermost target back to the batch, after a Begin as well as after the End of a nested
// one. The stack must not be empty.
void ContinueTarget() {
    Target& target = state->targets.back();
    state->batch.SetList(&ListOf(target));
    state->batch.SetClip(target.clips.back());
    state->batch.SetMask(target.mask);
}

// Filling a texture changes both framebuffer and viewport, so this precedes drawing to the screen
// or reading from it.
void BindScreen() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, int(state->screen.size.x), int(state->screen.size.y));
}

void DrawWholeScreen() {
    BindScreen();
    state->submitter.Submit(state->screen);
    state->isBackBufferValid = true;
}

// Only what is different from the frame before.
void DrawScreen() {
    std::vector<Rect> changed = state->dirtyRegions.Update(state->screen);
    if (changed.empty()) return;
    // The areas add up over several frames until TakeDirtyRect fetches them. A width of 0 means
    // that there is nothing yet; joining with that empty rectangle would wrongly take in the
    // origin. {10, 10, 20, 20} and {50, 10, 10, 10} become {10, 10, 50, 20}.
    for (const Rect& area : changed)
        state->dirtyRect = state->dirtyRect.width > 0 ? state->dirtyRect.Union(area) : area;
    bool isWhole =
        changed.front().width * changed.front().height == state->screen.size.x * state->screen.size.y;
    // Drawing parts relies on the rest of the old frame still being there.
    if (isWhole || !state->isBackBufferValid) return DrawWholeScreen();
    BindScreen();
    for (const Rect& area : changed) state->submitter.SubmitPart(state->screen, area);
}

void WarmUpShaders() {
    if (state->warmup.IsOver()) return;
    BindScreen();
    state->warmup.DrawNext(state->batch, state->submitter, state->screen.size);
    // The warm-up draws over the back buffer, so partial updates are ruled out until the whole
    // screen has been drawn again.
    state->isBackBufferValid = false;
}

// In a target that is not complete yet.
bool IsAwaited(uint32_t textureId) {
    auto shows = [&](const DrawCommand& command) {
        return command.texture.id == textureId || command.mask.id == textureId;
    };
    // End takes the finished target off the stack before this runs, so just the lists that still
    // wait to be submitted are searched.
    return std::any_of(state->targets.begin(), state->targets.end(), [&](Target& target) {
        const std::vector<DrawCommand>& commands = ListOf(target).commands;
        return std::any_of(commands.begin(), commands.end(), shows);
    });
}

void FillTexture(const RenderTexture& texture, const DrawList& list) {
    TextureState former = GpuTexture::Of(texture).State();
    uint64_t content = list.Content();
    // The same content as last time: the texture already shows it, and the GPU work is saved.
    if (former.content == content) return;
    // What shows the former picture is still to be drawn: that one stays on the GPU until then.
    GpuTexture& gpu = IsAwaited(former.id) ? GpuTexture::Make(texture) : GpuTexture::Of(texture);
    gpu.BindAsTarget();
    glViewport(0, 0, texture.Width(), texture.Height());
    state->submitter.Submit(list);
    gpu.SetContent(content);
}

// A material without shader code counts as none when sprites are looked up and cut.
bool HasShader(const Material* material) {
    return material && !material->shader.empty();
}

// A white pixel, for shapes without a picture.
Vector2 UseWhite(const Material* material) {
    // The result is the place of that pixel in the texture now in use. Each corner of the shape
    // must get it as its uv, so that the vertex colours alone decide what shows.
    Vector2 uv;
    const Texture* texture = state->atlas.White(state->batch.Texture(), uv);
    state->batch.Use(GpuTexture::Of(*texture).State(), material);
    return uv;
}

void DrawBox(const Matrix& transform, const Rect& rect, Color color, const Material* material) {
    Vector2 white = UseWhite(material);
    // A uv rectangle without size: the four corners read the same white pixel.
    state->batch.AddRect(transform, rect, {white.x, white.y, 0, 0}, color, true);
}

// A placeholder: a box with the name of the picture that should be here.
void DrawMissing(const Sprite& sprite, const Matrix& transform, const Rect& rect, Color color) {
    DrawBox(transform, rect, color * Color{0.85f, 0.2f, 0.6f, 1}, nullptr);
    // The frame takes 4% of the shorter side: 2 in a box of 100 by 50.
    float edge = std::min(rect.width, rect.height) * 0.04f;
    DrawBox(transform, {rect.x + edge, rect.y + edge, rect.width - 2 * edge, rect.height - 2 * edge},
            color * Color{0.25f, 0.1f, 0.2f, 1}, nullptr);

    TextStyle style{.size = 24, .rich = false, .wrap = false};
    TextLayout text(sprite.name, style, {});
    // Leaves before the division by the text's size, which may be 0 without glyphs.
    if (text.Glyphs().empty()) return;
    // Frame and an equally wide gap on both sides take 4 edges. In a box of 100 by 50 that leaves
    // 92 by 42, so a text of 184 by 24 gets the scale 0.5.
    float scale = std::min((rect.width - 4 * edge) / text.Size().x, (rect.height - 4 * edge) / text.Size().y);
    Vector2 half = text.Size() * scale / 2;
    // The text starts at its upper left corner, so it is moved half its size to the left and up
    // from the centre.
    Matrix inBox{{scale, 0, 0}, {0, scale, 0}, {0, 0, 1}, rect.Center() + Vector2{-half.x, half.y}};
    state->texts.Draw(text, transform * inBox, color, nullptr);
}

// Without its transparent edges, which would take as long as the rest.
void DrawFilled(const Matrix& transform, const Rect& rect, const SpriteCache::Found& found, Color color) {
    const Rect &filled = found.filled, &part = found.part;
    // `filled` is in fractions of the picture and counts from the top, while the rectangle's y
    // grows upwards. With y 0.1 and height 0.3, a rectangle from 0 to 100 is drawn from 60 to 90.
    Rect shown{rect.x + rect.width * filled.x, rect.y + rect.height * (1 - filled.y - filled.height),
               rect.width * filled.width, rect.height * filled.height};
    state->batch.AddRect(transform, shown,
                         {part.x + part.width * filled.x, part.y + part.height * filled.y,
                          part.width * filled.width, part.height * filled.height},
                         color, found.isOpaque);
}

// The corners keep their size; the rest stretches between them.
void DrawNineSlice(const Sprite& sprite, const Matrix& transform, const Rect& rect,
                   const SpriteCache::Found& found, Color color) {
    const Rect& part = found.part;
    const Sprite::Border& border = sprite.border;
    // In a rectangle too small for them they shrink, but keep their shape.
    float fit = std::min({1.0f, rect.width / std::max(border.left + border.right, 1e-3f),
                          rect.height / std::max(border.bottom + border.top, 1e-3f)});
    // With borders of 20 on both sides and a width of 20, `fit` is 0.5: the corners take 10 each,
    // and the middle column has no width left.
    float x[4] = {rect.x, rect.x + border.left * fit, rect.x + rect.width - border.right * fit,
                  rect.x + rect.width};
    float y[4] = {rect.y, rect.y + border.bottom * fit, rect.y + rect.height - border.top * fit,
                  rect.y + rect.height};
    // Texture units for one pixel of the sprite. The borders enter below without `fit`, so
    // shrunken corners still show their whole picture.
    float unitX = part.width / float(sprite.Width()), unitY = part.height / float(sprite.Height());
    float bottom = part.y + part.height;
    float u[4] = {part.x, part.x + border.left * unitX, part.x + part.width - border.right * unitX,
                  part.x + part.width};
    // Runs from the bottom of the picture to its top, as y does, although v itself grows
    // downwards.
    float v[4] = {bottom, bottom - border.bottom * unitY, part.y + border.top * unitY, part.y};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            Rect piece{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (piece.width <= 0 || piece.height <= 0) continue;
            // The piece's upper edge has the smaller v, hence row + 1 as the start. Just the
            // middle piece may be passed on as opaque; borders count as possibly transparent.
            state->batch.AddRect(transform, piece,
                                 {u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]},
                                 color, found.isOpaque && row == 1 && column == 1);
        }
    }
}

// The target pixels for each pixel of the sprite.
float ScaleOf(const Sprite& sprite, const Matrix& transform, const Rect& rect) {
    // The larger axis decides, so that neither gets too few pixels: a sprite of 64 by 64 in 128 by
    // 32 needs scale 2. With a border the rectangle does not matter, since the corners keep their
    // size however far the middle stretches.
    float x = transform.x.Length(), y = transform.y.Length();
    if (sprite.border) return std::max(x, y);
    return std::max(x * rect.width / float(std::max(sprite.Width(), 1)),
                    y * rect.height / float(std::max(sprite.Height(), 1)));
}

// Reads from whichever framebuffer is bound, so callers bind theirs first. OpenGL delivers the
// lowest row first.
Pixels ReadTarget(int width, int height) {
    Pixels pixels{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    return pixels;
}

// Blending leaves colours multiplied by their alpha, while Pixels should hold them plain. 64 at
// alpha 128 becomes (64 * 255 + 64) / 128 = 128. Alpha 0 would divide by zero, and 255 changes
// nothing.
void Unpremultiply(Pixels& pixels) {
    for (size_t i = 0; i < pixels.rgba.size(); i += 4) {
        int alpha = pixels.rgba[i + 3];
        if (alpha == 0 || alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c)
            pixels.rgba[c] = uint8_t(std::min((pixels.rgba[c] * 255 + alpha / 2) / alpha, 255));
    }
}

}  // namespace

// ---- Beginning and end

void Renderer::ChooseContext() {
    // SDL uses these attributes when it creates a window and its context, so they have to be set
    // before that.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    // Otherwise phones give the fewest colours that they have, and gradients show bands.
    for (SDL_GLattr color : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
        SDL_GL_SetAttribute(color, 8);
    // Nothing needs depth, and Mesa's software renderer is twice as fast without.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
}

void Renderer::Start() {
    if (!glGetString(GL_VERSION)) throw std::runtime_error("Renderer::Start needs a graphics context");
    GpuTexture::ContextChanged();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // For colours already multiplied by their alpha: the source is added as it is, and the
    // background fades by the source's alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (int attribute : {0, 1, 2}) glEnableVertexAttribArray(attribute);
    // Comes after the check for a context, because its members work with OpenGL.
    state = std::make_unique<State>();

    // Mesa's software renderer mixes the colours of the very first shapes a trifle differently.
    Begin(1, 1, Color::Black);
    DrawSprite(nullptr, Matrix(), {0, 0, 1, 1}, Color::White);
    End();
    // The trial frame was one pixel large and must not count as the frame before the first real
    // one.
    InvalidateScreen();
}

void Renderer::Stop() {
    state = nullptr;
    GpuTexture::ContextChanged();
}

bool Renderer::IsRunning() {
    return state != nullptr;
}

// With a target, its own size replaces width and height. Calls may nest, and each needs its End.
void Renderer::Begin(int width, int height, Color clear, RenderTexture* target) {
    if (!state) return;
    // The batch points to a list inside the stack of targets. Growing the stack may move that
    // list, so the batch lets go of it first.
    state->batch.SetList(nullptr);
    Vector2 size{float(width), float(height)};
    if (target) size = {float(target->Width()), float(target->Height())};
    state->targets.push_back({target, {Rect{0, 0, size.x, size.y}}});
    DrawList& list = ListOf(state->targets.back());
    list.Begin(size, clear);
    // Textures are stored with the top row first, which is why Read does not turn them over while
    // ReadScreen does. They also have depth, which the screen lacks.
    list.rowsFromTop = list.hasDepth = target != nullptr;
    // Upkeep that belongs to a new screen frame, not to each texture drawn within it.
    if (!target) {
        GpuTexture::FreeEnded();
        state->atlas.NextFrame();
        SpriteCache::UploadPrepared(state->atlas);
    }
    ContinueTarget();
}

void Renderer::End() {
    if (!IsDrawing()) return;
    // The list is about to be moved out of the stack, so the batch must not keep pointing to it.
    state->batch.SetList(nullptr);
    Target target = std::move(state->targets.back());
    state->targets.pop_back();
    state->commands += int(ListOf(target).commands.size());
    if (target.texture) {
        FillTexture(*target.texture, target.ownList);
    } else {
        // Has to precede DrawScreen, which then covers what the warm-up has drawn.
        WarmUpShaders();
        DrawScreen();
        state->drawCalls = std::exchange(state->commands, 0);
    }
    if (!state->targets.empty()) ContinueTarget();
}

Vector2 Renderer::TargetSize() {
    if (!IsDrawing()) return {};
    // The first clip is the whole target, and PopClip leaves it in place.
    const Rect& whole = state->targets.back().clips.front();
    return {whole.width, whole.height};
}

// ---- Drawing

void Renderer::DrawSprite(const Sprite* sprite, const Matrix& transform, const Rect& rect, Color color,
                          const Material* material) {
    if (!IsDrawing() || color.a <= 0) return;
    if (!sprite) return DrawBox(transform, rect, color, material);
    // Tested before the cache is asked, so that a sprite outside the view takes no room in the
    // atlas.
    if (sprite->HasEnded() || state->batch.IsOutside(transform, rect)) return;
    if (sprite->IsMissing()) return DrawMissing(*sprite, transform, rect, color);

    SpriteCache::Found found =
        SpriteCache::Find(state->atlas, *sprite, ScaleOf(*sprite, transform, rect), HasShader(material));
    state->batch.Use(GpuTexture::Of(*found.texture).State(), material);
    // A border takes precedence over a shader. Without a border, a shader gets the full rectangle,
    // and a plain sprite is cut to its filled part.
    if (sprite->border)
        DrawNineSlice(*sprite, transform, rect, found, color);
    else if (HasShader(material))  // may show something anywhere
        state->batch.AddRect(transform, rect, found.part, color, found.isOpaque);
    else
        DrawFilled(transform, rect, found, color);
}

// Lets a sprite be made ready ahead of its first drawing. The scale comes from ScaleOf, as in
// DrawSprite, so that the size prepared is the one asked for later. Begin uploads finished ones
// with the next screen frame.
void Renderer::PrepareSprite(const Sprite* sprite, const Matrix& transform, const Rect& rect) {
    if (!IsDrawing() || !sprite || sprite->HasEnded() || sprite->IsMissing()) return;
    float scale = ScaleOf(*sprite, transform, rect);
    if (scale > 0 && !SpriteCache::IsPrepared(state->atlas, *sprite, scale)) sprite->Prepare(scale);
}

bool Renderer::IsPreparing() {
    return IsRunning() && SpriteCache::IsPreparing();
}

bool Renderer::HasDrawn(const Sprite& sprite, float scale) {
    return IsRunning() && SpriteCache::IsCached(state->atlas, sprite, scale);
}

void Renderer::DrawTexture(const Texture* texture, const Matrix& transform, const Rect& rect, Color color,
                           const Material* material) {
    if (!IsDrawing() || color.a <= 0) return;
    if (!texture) return DrawBox(transform, rect, color, material);
    if (texture->HasEnded()) return;
    state->batch.Use(GpuTexture::Of(*texture).State(), material);
    state->batch.AddRect(transform, rect, {0, 0, 1, 1}, color);
}

void Renderer::DrawText(const TextLayout& text, const Matrix& transform, Color color,
                        const Material* material) {
    if (IsDrawing() && color.a > 0) state->texts.Draw(text, transform, color, material);
}

// Unlike the drawing calls this also works outside Begin and End. `part` is set just when a
// texture is returned.
const Texture* Renderer::TextureOf(const Sprite* sprite, Vector2 size, Rect& part, const Material* material) {
    if (!state || !sprite || sprite->HasEnded() || sprite->IsMissing()) return nullptr;
    float scale =
        std::max(size.x / float(std::max(sprite->Width(), 1)), size.y / float(std::max(sprite->Height(), 1)));
    SpriteCache::Found found = SpriteCache::Find(state->atlas, *sprite, scale, HasShader(material));
    part = found.part;
    return found.texture;
}

void Renderer::DrawTriangles(const Texture* texture, std::span<const Vertex> vertices,
                             const Material* material) {
    if (!IsDrawing() || (texture && texture->HasEnded())) return;
    Vector2 white;
    if (texture)
        state->batch.Use(GpuTexture::Of(*texture).State(), material);
    else
        white = UseWhite(material);
    // Three vertices make a triangle, and an incomplete rest is left out: 7 vertices give two.
    for (size_t i = 0; i + 2 < vertices.size(); i += 3) {
        GpuVertex triangle[3];
        for (int c = 0; c < 3; ++c) {
            const Vertex& from = vertices[i + c];
            triangle[c] = {from.position, texture ? from.uv : white};
            triangle[c].SetColor(from.color);
        }
        state->batch.Add(triangle, 3);
    }
}

void Renderer::DrawSolid(std::span<const SolidVertex> vertices, const Material* material) {
    if (!IsDrawing() || vertices.empty()) return;
    Vector2 white = UseWhite(material);
    std::vector<GpuSolidVertex> solid;
    solid.reserve(vertices.size());
    for (const SolidVertex& from : vertices) {
        // Maps z from 0..DepthRange to the -1..1 of OpenGL: 0 gives -1, 8192 gives 0 and 16384
        // gives 1. What lies beyond is held at the limit, as it would otherwise be cut away.
        float depth = std::clamp(from.position.z / DepthRange * 2 - 1, -1.0f, 1.0f);
        solid.push_back({{Vector2(from.position), white}, depth});
        solid.back().vertex.SetColor(from.color);
    }
    state->batch.AddSolid(solid);
}

// ---- Where it shows

void Renderer::PushClip(Rect area) {
    if (!IsDrawing()) return;
    std::vector<Rect>& clips = state->targets.back().clips;
    // Whole pixels, so that the edges of what scrolls below do not shimmer.
    float x = std::round(area.x), y = std::round(area.y);
    // Both edges are rounded, not the width: from 10.4 with a width of 10.4 it reaches from 10 to
    // 21. Areas that touch thus still share an edge.
    area = {x, y, std::round(area.x + area.width) - x, std::round(area.y + area.height) - y};
    // An inner clip can narrow the outer one but not widen it. Even an empty result is pushed, so
    // that PopClip stays paired.
    clips.push_back(clips.back().Intersection(area));
    state->batch.SetClip(clips.back());
}

void Renderer::PopClip() {
    // The whole-target clip at the bottom stays, since TargetSize and ContinueTarget rely on it.
    if (!IsDrawing() || state->targets.back().clips.size() < 2) return;
    state->targets.back().clips.pop_back();
    state->batch.SetClip(state->targets.back().clips.back());
}

// Replaces the mask instead of stacking it, and null removes it. It belongs to the current target:
// a nested one starts without, and its End brings this one back.
void Renderer::SetMask(const Texture* mask) {
    if (!IsDrawing()) return;
    state->targets.back().mask = mask ? GpuTexture::Of(*mask).State() : TextureState();
    state->batch.SetMask(state->targets.back().mask);
}

// ---- For the window

Rect Renderer::TakeDirtyRect() {
    // Fetching also empties it, so the next call reports just what changed since.
    return state ? std::exchange(state->dirtyRect, Rect()) : Rect();
}

void Renderer::InvalidateBackBuffer() {
    // The old pixels are lost, but the comparison with the last frame goes on. InvalidateScreen
    // gives up both.
    if (state) state->isBackBufferValid = false;
}

void Renderer::InvalidateScreen() {
    if (!state) return;
    state->dirtyRegions.Forget();
    state->isBackBufferValid = false;
}

// ---- Reading back

Pixels Renderer::Read(const Texture* texture) {
    if (!texture) return {};
    // Ordinary textures supply their pixels themselves, even while the renderer is not running.
    if (!texture->IsRenderTexture()) return texture->GetPixels();
    if (!state) return {};
    GpuTexture::Of(*texture).BindAsTarget();
    Pixels pixels = ReadTarget(texture->Width(), texture->Height());
    Unpremultiply(pixels);
    return pixels;
}

Pixels Renderer::ReadScreen() {
    if (!state) return {};
    // The kept list can restore the last frame without anyone drawing it again.
    if (!state->isBackBufferValid) DrawWholeScreen();
    BindScreen();
    Pixels upsideDown = ReadTarget(int(state->screen.size.x), int(state->screen.size.y));

    Pixels pixels{upsideDown.width, upsideDown.height, {}};
    pixels.rgba.reserve(upsideDown.rgba.size());
    auto end = upsideDown.rgba.end();
    // Takes the rows from the end backwards, because the lowest came first: of three rows, 2, 1, 0
    // is the new order.
    for (int y = 0; y < pixels.height; ++y, end -= pixels.width * 4)
        pixels.rgba.insert(pixels.rgba.end(), end - pixels.width * 4, end);
    // The alpha that blending left in the framebuffer means nothing on a screen, so the picture is
    // made opaque.
    for (size_t alpha = 3; alpha < pixels.rgba.size(); alpha += 4) pixels.rgba[alpha] = 255;
    return pixels;
}

int Renderer::DrawCalls() {
    return state ? state->drawCalls : 0;
}
