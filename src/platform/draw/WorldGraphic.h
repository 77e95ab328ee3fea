#pragma once

#include "platform/draw/Material.h"
#include "platform/object/Component.h"
#include "platform/reflect/Enum.h"

class Camera;

ENUM(SortingLayer, Default, AboveUI)  // the latter is above the UI

// Something that shows itself where its object stands in the world: a sprite, a line, particles, a text. What
// is further from the camera is drawn first, then what comes earlier in the hierarchy.
class WorldGraphic : public Component {
public:
    CLASS(WorldGraphic, Component)
    FIELDS(color, material, layer, order)
    WorldGraphic() { role = UIRole::WorldGraphic; }

    Color color;
    std::shared_ptr<Material> material;  // null: the plain one
    SortingLayer layer = SortingLayer::Default;
    int order = 0;  // higher ones are on top, wherever they stand

    // The material as this one's own, so that changes show nowhere else. Null without a material.
    Material* OwnMaterial();

    // `view` leads from the world to target pixels.
    virtual void Draw(const Matrix& view, float alpha) = 0;

    // Draws the active ones of a layer as the camera sees them, into the target that the renderer has begun.
    // Canvases draw what is below them themselves.
    static void DrawAll(const Camera& camera, SortingLayer layer);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::shared_ptr<Material> ownMaterial;
};
