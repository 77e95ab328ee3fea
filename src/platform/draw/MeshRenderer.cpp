/*
 * Draws meshes in flat shades that are worked out on the CPU. Draw takes each triangle into the
 * world, drops those turned away from the viewer, shades the rest by the enabled lights and
 * projects them. It then adds a soft edge to every side and hands everything to the Renderer in
 * one call. Lights enter and leave a shared list as they are enabled and disabled.
 */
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

// One pixel that fades, along the side of a triangle from `a` to `b`.
void AddAntialiasedEdge(std::vector<SolidVertex>& vertices, SolidVertex a, SolidVertex b, Vector3 inside) {
    // Further away, so that it never lies on the next face.
    a.position.z += 4;
    b.position.z += 4;
    // At right angles to the side on the screen, one pixel long, and turned round below if it
    // points to the third corner.
    Vector3 outwards{b.position.y - a.position.y, a.position.x - b.position.x, 0};
    if (float length = outwards.Length()) outwards = outwards / length;
    if (Dot(outwards, inside - a.position) > 0) outwards = -outwards;
    SolidVertex outerA{a.position + outwards, a.color.WithAlpha(0)};
    SolidVertex outerB{b.position + outwards, b.color.WithAlpha(0)};
    vertices.insert(vertices.end(), {a, b, outerB, a, outerB, outerA});
}

// Without them the outline looks like stairs.
void AddAntialiasedEdges(std::vector<SolidVertex>& vertices) {
    // Taken before the loop, which appends to the same list: the edges must not get edges of their
    // own. Each triangle grows from 3 vertices to 3 + 3 * 6 = 21, hence the 7.
    size_t count = vertices.size();
    vertices.reserve(count * 7);
    for (size_t i = 0; i < count; i += 3)
        for (size_t side = 0; side < 3; ++side)
            AddAntialiasedEdge(vertices, vertices[i + side], vertices[i + (side + 1) % 3],
                               vertices[i + (side + 2) % 3].position);
}

}  // namespace

// One triangle in the world. It has the same shade all over.
struct MeshRenderer::Face {
    Vector3 vertices[3];
    Vector3 normal, toViewer;

    Face(const Matrix& transform, const Vector3* inMesh, Vector3 viewer) : toViewer(viewer) {
        for (int i = 0; i < 3; ++i) vertices[i] = transform.Point(inMesh[i]);
        // The order of the two sides decides which face is the front: corners (0,0,0), (1,0,0),
        // (0,1,0) give (0,0,-1). Swapped, solids would show their insides.
        normal = Unit(Cross(vertices[2] - vertices[0], vertices[1] - vertices[0]));
    }
    bool IsSeen() const { return Dot(normal, toViewer) > 0; }
    Vector3 Center() const { return (vertices[0] + vertices[1] + vertices[2]) / 3; }

    Color Lit(Color color, Color light, Vector3 toLight, float gloss) const {
        float facing = std::max(Dot(normal, toLight), 0.0f);
        // The highlight takes the light's colour, not the mesh's, and fades fast: at gloss 0.5 a
        // cosine of 1 gives 0.5, one of 0.9 only 0.04.
        float mirrored = gloss * std::pow(std::max(Dot(normal, Unit(toLight + toViewer)), 0.0f), 24.0f);
        return {light.r * (color.r * facing + mirrored), light.g * (color.g * facing + mirrored),
                light.b * (color.b * facing + mirrored)};
    }
};

void Light::OnEnable() {
    activeLights->push_back(this);
}
void Light::OnDisable() {
    // The list holds bare pointers, so a light must leave it before it is destroyed.
    std::erase(*activeLights, this);
}

// A light without a parent reaches every mesh, any other only those below its parent.
bool Light::Reaches(const SceneObject* mesh) const {
    return !object->Parent() || mesh->IsChildOf(object->Parent());
}

Color MeshRenderer::Shade(const Face& face) const {
    Color shade{color.r * ambient, color.g * ambient, color.b * ambient, color.a};
    bool isLit = false;
    auto add = [&](Color light, Vector3 toLight) {
        isLit = true;
        Color lit = face.Lit(color, light, toLight, gloss);
        shade = {shade.r + lit.r, shade.g + lit.g, shade.b + lit.b, shade.a};
    };
    for (const Light* light : *activeLights)
        if (light->Reaches(object)) add(light->color, Unit(light->object->Position() - face.Center()));
    // With no light in reach, a white one shines from the viewer. A light that reaches the mesh
    // from behind a face still counts, and that face keeps just its ambient shade.
    if (!isLit) add(Color::White, face.toViewer);
    return shade;
}

void MeshRenderer::Draw(const Matrix& view, float alpha) {
    if (!mesh) return;
    // One direction serves all triangles, as the view has no perspective.
    Vector3 toViewer = Unit(view.Inverse().Direction({0, 0, -1}));
    float pixelsPerUnit = view.y.Length();
    std::vector<SolidVertex> vertices;
    for (size_t i = 0; i + 2 < mesh->vertices.size(); i += 3) {
        Face face(object->LocalToWorld(), &mesh->vertices[i], toViewer);
        if (!face.IsSeen()) continue;
        Color shade = Shade(face);
        shade.a *= alpha;
        for (Vector3 vertex : face.vertices) {
            Vector3 seen = view.Point(vertex);
            // Depth in pixels like x and y, the measure in which the soft edges are set back.
            seen.z *= pixelsPerUnit;
            vertices.push_back({seen, shade});
        }
    }
    AddAntialiasedEdges(vertices);
    Renderer::DrawSolid(vertices, material.get());
}
