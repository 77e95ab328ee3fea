#pragma once

#include "platform/draw/Mesh.h"
#include "platform/draw/WorldGraphic.h"

// Shines on all meshes, from where its object stands. Without any, they are lit from the viewer's side.
class Light : public Component {
public:
    CLASS(Light, Component)
    FIELDS(color)
    Color color;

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
    Color Shade(const Vector3* corners, Vector3 toViewer) const;
};
