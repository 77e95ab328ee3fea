/*
 * Draws pictures, whole or filled in part, into their object's rectangle. Image::Draw first
 * settles the visible amount and the rectangle, then hands whole pictures and bars with a border
 * to Renderer::DrawSprite. Other partial fills become triangles, which LinePart with BoxPart or
 * ClockPart give in a box of 0..1, where y grows upward. Draw scales these points to the rectangle
 * for positions and to the sprite's part of the texture for its coordinates.
 */
#include "platform/ui/Image.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/draw/Renderer.h"

REGISTER_CLASS(Graphic)
REGISTER_CLASS(Image)
REGISTER_CLASS(RawImage)

namespace {

// The largest rectangle of the picture's shape in the middle of `box`.
Rect KeepShape(Rect box, float width, float height) {
    if (width <= 0 || height <= 0) return box;
    // The smaller ratio makes both sides fit. A 50x50 picture in a 200x100 box has ratios 4 and 2,
    // and so becomes 100x100 in the middle.
    float scale = std::min(box.width / width, box.height / height);
    Vector2 center = box.Center();
    return {center.x - width * scale / 2, center.y - height * scale / 2, width * scale, height * scale};
}

// The part of a box that grows in a straight line; the box is 0..1 on both axes.
Rect LinePart(FillMethod method, float amount) {
    switch (method) {
        // The names tell where the fill grows to, so Left starts at the right edge: an amount of
        // 0.3 covers x from 0.7 to 1.
        case FillMethod::Left: return {1 - amount, 0, amount, 1};
        case FillMethod::Up: return {0, 0, 1, amount};
        case FillMethod::Down: return {0, 1 - amount, 1, amount};
        default: return {0, 0, amount, 1};
    }
}

Rect PartOf(const Rect& whole, const Rect& part) {
    return {whole.x + whole.width * part.x, whole.y + whole.height * part.y, whole.width * part.width,
            whole.height * part.height};
}

// Where a clock's hand meets the edge of the box, `turn` (0..1) after twelve.
Vector2 OnEdge(float turn) {
    float angle = turn * 2 * std::numbers::pi_v<float>;
    Vector2 hand{std::sin(angle), std::cos(angle)};
    // Dividing by the longer side stretches the hand to the edge. A turn of 0.125 has two equal
    // sides and meets the corner (1, 1).
    return Vector2{0.5f, 0.5f} + hand / (2 * std::max(std::abs(hand.x), std::abs(hand.y)));
}

// The triangles, three points each, that a clock's hand has passed over.
std::vector<Vector2> ClockPart(float amount) {
    std::vector<Vector2> points;
    Vector2 last = OnEdge(0);
    // These are the turns at the four corners, then the full circle. A triangle across a corner
    // would cut it off, so each one ends there at the latest.
    for (float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
        Vector2 next = OnEdge(std::min(corner, amount));
        points.insert(points.end(), {{0.5f, 0.5f}, last, next});
        last = next;
        // An amount of 0.5 ends in the third round, with triangles up to 0.125, 0.375 and 0.5.
        if (amount <= corner) break;
    }
    return points;
}

std::vector<Vector2> BoxPart(const Rect& part) {
    float right = part.x + part.width, top = part.y + part.height;
    return {{part.x, part.y}, {part.x, top}, {right, top}, {part.x, part.y}, {right, top}, {right, part.y}};
}

}  // namespace

void Image::ShowSprite(std::shared_ptr<Sprite> newSprite) {
    sprite = std::move(newSprite);
    // Without a sprite the whole object is hidden, along with its children, and a later sprite
    // shows it again.
    object->SetActive(sprite != nullptr);
}

void Image::SetNativeSize() {
    if (sprite) object->SetSize({float(sprite->Width()), float(sprite->Height())});
}

AsyncOperationPtr Image::Prepare(const Sprite& picture) const {
    // At least 1, as both are divisors below.
    float width = float(std::max(picture.Width(), 1)), height = float(std::max(picture.Height(), 1));
    Rect shown = keepAspect ? KeepShape(object->LocalRect(), width, height) : object->LocalRect();
    Vector3 unit = object->WorldScale();
    // Takes the axis that is stretched more, so the prepared picture is large enough for both.
    return picture.Prepare(std::max(unit.x * shown.width / width, unit.y * shown.height / height));
}

float Image::PreferredLength(Axis axis) {
    if (!sprite || sprite->border) return 0;  // frames fit any content
    return float(axis == Axis::Horizontal ? sprite->Width() : sprite->Height());
}

Rect Image::ShownRect(const Rect& box) const {
    const Sprite* picture = ShownSprite();
    return keepAspect && picture ? KeepShape(box, float(picture->Width()), float(picture->Height())) : box;
}

void Image::PrepareToDraw(const DrawContext& context) {
    Renderer::PrepareSprite(ShownSprite(), context.transform, ShownRect(context.rect));
}

void Image::Draw(const DrawContext& context) {
    Color shown = ShownColor(context);
    float amount = std::min(fillAmount, 1.0f);
    // An invisible picture is still prepared, so that it is ready when it fades in.
    if (shown.a <= 0) return PrepareToDraw(context);
    // Written as a negation to stop NaN as well as zero and negative amounts.
    if (!(amount > 0)) return;

    const Sprite* picture = ShownSprite();
    Rect rect = ShownRect(context.rect);

    // A bar with a border grows as a whole and so keeps its round ends.
    bool isBar = fillMethod != FillMethod::Clockwise && picture && picture->border;
    if (amount == 1 || isBar) {
        // The rectangle shrinks, not the picture's visible part: at 0.4 with Left, a bar 100 wide
        // is drawn 40 wide from x 60.
        if (amount < 1) rect = PartOf(rect, LinePart(fillMethod, amount));
        return Renderer::DrawSprite(picture, context.transform, rect, shown, material.get());
    }

    // Starts as the whole texture; TextureOf can narrow it to the area that the sprite takes up
    // there.
    Rect part{0, 0, 1, 1};
    // The lengths of the transform's axes bring its scale in, and a rotation does not change them.
    Vector2 pixels{rect.width * context.transform.x.Length(), rect.height * context.transform.y.Length()};
    const Texture* texture = picture ? Renderer::TextureOf(picture, pixels, part, material.get()) : nullptr;
    std::vector<Vertex> vertices;
    for (Vector2 p :
         fillMethod == FillMethod::Clockwise ? ClockPart(amount) : BoxPart(LinePart(fillMethod, amount))) {
        Vector3 position = context.transform.Point({rect.x + rect.width * p.x, rect.y + rect.height * p.y});
        // The vertical coordinate is flipped, because p.y grows upward and the texture's rows run
        // downward.
        vertices.push_back(
            {Vector2(position), {part.x + part.width * p.x, part.y + part.height * (1 - p.y)}, shown});
    }
    Renderer::DrawTriangles(texture, vertices, material.get());
}

void RawImage::Draw(const DrawContext& context) {
    Color shown = ShownColor(context);
    // Unlike Image, this one has no sprite to prepare, so nothing happens while it is invisible.
    if (shown.a > 0)
        Renderer::DrawTexture(texture.get(), context.transform, context.rect, shown, material.get());
}
