#pragma once

#include <memory>
#include <span>

#include "platform/base/Color.h"
#include "platform/base/Vector.h"
#include "platform/draw/Material.h"
#include "platform/draw/Sprite.h"
#include "platform/object/Matrix.h"

class TextLayout;

// A vertex of a flat shape, in pixels of the target: from the lower left, y up.
struct Vertex {
    Vector2 position;
    Vector2 uv;  // 0..1, upper left origin
    Color color;
};

// A vertex of a mesh; z: how far it is from the viewer, in pixels, too.
struct SolidVertex {
    Vector3 position;
    Color color;
};

// Draws pictures, texts and shapes. What follows each other with the same texture and material becomes one
// draw call; small pictures and glyphs share textures by themselves.
class Renderer {
public:
    // To be called before a window is made: chooses the kind of graphics context that the Renderer needs.
    static void ChooseContext();

    // The context must be current. There is none in tests that do not look at pixels; drawing does nothing
    // then.
    static void Start();
    static void Stop();
    static bool IsRunning();

    // Everything between Begin and End is drawn into `target`, or on the screen. They nest: End goes on where
    // the former target was left. Materials must live until then.
    static void Begin(int width, int height, Color clear, RenderTexture* target = nullptr);
    static void End();
    static Vector2 TargetSize();  // of what is drawn into at the moment

    // As a 9-slice when it has a border. Null is a white box.
    static void DrawSprite(const Sprite* sprite, const Matrix& transform, const Rect& rect, Color color,
                           const Material* material = nullptr);
    // For a picture that is still faded out: rasterises it for its first frame on another thread.
    static void PrepareSprite(const Sprite* sprite, const Matrix& transform, const Rect& rect);
    static bool IsPreparing();                                // any picture
    static bool HasDrawn(const Sprite& sprite, float scale);  // and still has its pixels
    static void DrawTexture(const Texture* texture, const Matrix& transform, const Rect& rect, Color color,
                            const Material* material = nullptr);
    static void DrawText(const TextLayout& text, const Matrix& transform, Color color,
                         const Material* material = nullptr);
    // The texture that shows a sprite at a size in pixels, and the part of it (0..1, upper left origin): for
    // shapes of one's own, such as a picture that fills up clockwise. A material gets the whole texture to
    // itself. Null before Start.
    static const Texture* TextureOf(const Sprite* sprite, Vector2 size, Rect& part,
                                    const Material* material = nullptr);
    static void DrawTriangles(const Texture* texture, std::span<const Vertex> vertices,
                              const Material* material = nullptr);  // three each
    // What is nearer hides what is further, in targets with depth; elsewhere the later ones lie on top.
    static void DrawSolid(std::span<const SolidVertex> vertices, const Material* material = nullptr);

    // Only what lies in `area` (target pixels) is drawn until the matching Pop. Areas nest.
    static void PushClip(Rect area);
    static void PopClip();

    // What is drawn from now on shows only where `mask`, laid over the whole target, is opaque. Null ends it.
    static void SetMask(const Texture* mask);

    static Pixels Read(const Texture* texture);  // also of a render texture
    static Pixels ReadScreen();                  // the last finished frame

    // ---- For the window
    // A frame that looks like the one before is not drawn again, nor are the parts of one that do.

    // The part of the screen that has become different since the last call; empty: nothing new to show.
    static Rect TakeDirtyRect();
    // Showing the last frame has used it up: the next one is drawn as a whole.
    static void InvalidateBackBuffer();
    // The player may not see it any more: as above, and it counts as new.
    static void InvalidateScreen();

    static int DrawCalls();  // of the last frame: how often texture or material changed
};
