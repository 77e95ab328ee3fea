#pragma once

#include "platform/draw/Material.h"
#include "platform/object/Component.h"

struct DrawContext;

// Something the interface draws inside its object's rectangle. Fields may be changed at any time; the next frame
// shows them.
class Graphic : public Component {
public:
    CLASS(Graphic, Component)
    FIELDS(color, material, tapTarget, maskable)

    Color color;
    std::shared_ptr<Material> material;  // none: the plain one
    bool tapTarget = true;               // a tap on it does not reach what lies below
    bool maskable = true;                // scroll views and masks cut it off

    void SetAlpha(float alpha) { color.a = alpha; }

    virtual void Draw(const DrawContext& context) = 0;

    // The size it would take by itself, for layout groups; 0 when it has no opinion.
    virtual Vector2 PreferredSize() { return {}; }
};

// What a graphic needs to draw itself.
struct DrawContext {
    Matrix place;     // from the object's local space to target pixels
    Rect rect;        // its rectangle in local space
    float alpha = 1;  // of all canvas groups above it
};
