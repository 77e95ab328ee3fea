#pragma once

#include "platform/draw/Material.h"
#include "platform/object/Component.h"

struct DrawContext;
enum class Axis { Horizontal, Vertical };

// Something the UI draws inside its object's rectangle. Fields may be changed at any time; the next
// frame shows them.
class Graphic : public Component {
public:
    CLASS(Graphic, Component)
    FIELDS(color, material, tapTarget, maskable)
    Graphic() { role = UIRole::Graphic; }

    Color color;
    std::shared_ptr<Material> material;  // null: the plain one
    bool tapTarget = true;               // a tap on it does not reach what lies below
    bool maskable = true;                // scroll views and masks cut it off

    void SetAlpha(float alpha) { color.a = alpha; }

    Color stateTint;  // what the button it belongs to makes of its colour at the moment

    virtual void Draw(const DrawContext& context) = 0;
    virtual void PrepareToDraw(const DrawContext&) {}  // instead, while it is faded out

    // The length it would take by itself, for layout groups; 0 when it has no opinion.
    virtual float PreferredLength(Axis) { return 0; }

protected:
    Color ShownColor(const DrawContext& context) const;
};

// What a graphic needs to draw itself.
struct DrawContext {
    Matrix transform;  // from the object's local space to target pixels
    Rect rect;         // its rectangle in local space
    float alpha = 1;   // of all canvas groups above it
};

inline Color Graphic::ShownColor(const DrawContext& context) const {
    Color shown = color * stateTint;
    shown.a *= context.alpha;
    return shown;
}
