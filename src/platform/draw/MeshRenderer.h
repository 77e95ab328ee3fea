#pragma once

#include "platform/draw/Mesh.h"
#include "platform/draw/WorldGraphic.h"

// Shines from where its object stands, on all meshes below the same parent. Those without any are lit from
// the viewer's side.
class Light : public Component {
public:
    CLASS(Light, Component)
    FIELDS(color)
    Color color;
    bool Reaches(const SceneObject* mesh) const;

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Shows a mesh as cameras see it, each face in one shade. Only cameras that draw into a RenderTexture with
// depth see what lies in front.
class MeshRenderer : public WorldGraphic {
public:
    CLASS(MeshRenderer, WorldGraphic)
    FIELDS(mesh, ambient, gloss)

    std::shared_ptr<Mesh> mesh;
    float ambient = 0.35f;  // how bright its dark sides are, 0..1
    float gloss = 0.5f;     // how bright a face flashes that mirrors a light

    void Draw(const Matrix& view, float alpha) override;

private:
    struct Face;
    Color Shade(const Face& face) const;
};
