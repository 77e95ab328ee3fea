#include "platform/draw/MeshRenderer.h"

#include <algorithm>
#include <cmath>

#include "platform/base/PerGame.h"
#include "platform/draw/Renderer.h"

REGISTER_CLASS(Light)
REGISTER_CLASS(MeshRenderer)

namespace {

PerGame<std::vector<Light*>> activeLights;

Vector3 Unit(Vector3 v) {
    float length = v.Length();
    return length > 0 ? v / length : v;
}

// What is seen of one triangle: it has the same shade all over.
struct Face {
    Vector3 center, normal, toViewer;

    Face(const Vector3* corners, Vector3 viewer)
        : center((corners[0] + corners[1] + corners[2]) / 3),
          normal(Unit(Cross(corners[1] - corners[0], corners[2] - corners[0]))),
          toViewer(viewer) {
        // Only sides that face the viewer show, whichever way round the mesh lists their corners.
        if (Dot(normal, toViewer) < 0) normal = -normal;
    }

    Color Lit(Color color, Color light, Vector3 toLight, float gloss) const {
        float facing = std::max(Dot(normal, toLight), 0.0f);
        float mirrored = gloss * std::pow(std::max(Dot(normal, Unit(toLight + toViewer)), 0.0f), 24.0f);
        return {light.r * (color.r * facing + mirrored), light.g * (color.g * facing + mirrored),
                light.b * (color.b * facing + mirrored)};
    }
};

}  // namespace

void Light::OnEnable() {
    activeLights->push_back(this);
}
void Light::OnDisable() {
    std::erase(*activeLights, this);
}

Color MeshRenderer::Shade(const Vector3* corners, Vector3 toViewer) const {
    Face face(corners, toViewer);
    Color shade{color.r * ambient, color.g * ambient, color.b * ambient, color.a};
    auto add = [&](Color light, Vector3 toLight) {
        Color lit = face.Lit(color, light, toLight, gloss);
        shade = {shade.r + lit.r, shade.g + lit.g, shade.b + lit.b, shade.a};
    };
    for (const Light* light : *activeLights) add(light->color, Unit(light->object->Position() - face.center));
    if (activeLights->empty()) add(Color::White, toViewer);
    return shade;
}

void MeshRenderer::Draw(const Matrix& view, float alpha) {
    if (!mesh) return;
    const Matrix& place = object->LocalToWorld();
    Vector3 toViewer = Unit(view.Inverse().Direction({0, 0, -1}));
    float pixelsPerUnit = view.y.Length();
    std::vector<SolidVertex> vertices;
    vertices.reserve(mesh->corners.size());
    for (size_t i = 0; i + 2 < mesh->corners.size(); i += 3) {
        Vector3 corners[3];
        for (size_t c = 0; c < 3; ++c) corners[c] = place.Point(mesh->corners[i + c]);
        Color shade = Shade(corners, toViewer);
        shade.a *= alpha;
        for (Vector3 corner : corners) {
            Vector3 seen = view.Point(corner);
            seen.z *= pixelsPerUnit;
            vertices.push_back({seen, shade});
        }
    }
    Renderer::DrawSolid(vertices, material.get());
}
