/*
 * Reads meshes from text, draws them through a camera into a texture of 100 x 100 and looks at
 * single pixels. The fixture sets up game and camera, Show adds a box, and At draws a frame before
 * it reads.
 */
#include <gtest/gtest.h>

#include "platform/draw/Camera.h"
#include "platform/draw/MeshRenderer.h"
#include "platform/draw/Renderer.h"
#include "support/TestGame.h"

namespace {

std::shared_ptr<Mesh> Read(std::string text) {
    auto mesh = AssetKind::Find("Mesh")->read("mesh", "mesh.obj", std::move(text));
    return std::dynamic_pointer_cast<Mesh>(mesh);
}

// A box of 20 units, so that it can be seen from all sides.
std::shared_ptr<Mesh> Box() {
    // The faces use different notations. Negative numbers count back from the last vertex: with
    // eight of them, -4 -8 -5 -1 means 5 1 4 8.
    return Read(R"(
v -10 -10 10
v 10 -10 10
v 10 10 10
v -10 10 10
v -10 -10 -10
v 10 -10 -10
v 10 10 -10
v -10 10 -10
f 1 2 3 4
f 6 5 8 7
f 2/1 6/2 7/3 3/4
f -4 -8 -5 -1
f 4 3 7 8
f 5 6 2 1
)");
}

struct Meshes : testing::Test {
    TestGame game{{.draw = true}};
    Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();

    Meshes() {
        camera->object->SetPosition({0, 0, -100});
        // Half of the target's 100 pixels, so that one unit is one pixel, as At expects.
        camera->orthographicSize = 50;
        camera->target = std::make_shared<RenderTexture>(100, 100, true);
    }
    MeshRenderer* Show(Color color, Vector3 place) {
        MeshRenderer* shown = SceneObject::Create("box")->AddComponent<MeshRenderer>();
        shown->mesh = Box();
        shown->color = color;
        shown->object->SetPosition(place);
        return shown;
    }
    Color At(int x, int y) {
        game.Frame();
        // Counts from the center with y upwards, while the rows of the picture go down.
        return Renderer::Read(camera->target.get()).At(50 + x, 49 - y);
    }
};

}  // namespace

TEST_F(Meshes, HideWhatIsBehindThemPointByPoint) {
    // Each reaches through the other: neither is in front as a whole.
    MeshRenderer* red = Show(Color::Red, {-5, 0, 0});
    MeshRenderer* green = Show(Color::Green, {5, 0, 0});
    red->object->SetLocalRotation({0, 20, 0});
    green->object->SetLocalRotation({0, -20, 0});
    EXPECT_GT(At(-10, 0).r, 0.5f);
    EXPECT_GT(At(10, 0).g, 0.5f);
    // The camera stands at z = -100, so a smaller z is nearer. Both boxes cover x from about -7 to
    // 7, where the color tells which is in front.
    red->object->SetPosition({-5, 0, -50});
    EXPECT_GT(At(2, 0).r, 0.5f) << "nearer now";
    red->object->SetPosition({-5, 0, 50});
    EXPECT_GT(At(-2, 0).g, 0.5f);
}

TEST_F(Meshes, AreBrightWhereLightFalls) {
    MeshRenderer* box = Show(Color::White, {});
    box->gloss = 0;
    // Turned so that two sides show, on the left and on the right.
    box->object->SetLocalRotation({0, 45, 0});
    Light* light = SceneObject::Create("light")->AddComponent<Light>();
    // Shines straight onto the left side. The right one is at a right angle to that and keeps only
    // the ambient light.
    light->object->SetPosition({-100, 0, -100});
    EXPECT_GT(At(-7, 0).g, 0.9f);
    EXPECT_NEAR(At(7, 0).g, box->ambient, 0.02f);
    light->object->SetPosition({100, 0, -100});
    EXPECT_GT(At(7, 0).g, 0.9f);

    // Only what belongs to the same parent is lit.
    light->object->SetParent(SceneObject::Create("elsewhere"));
    EXPECT_NEAR(At(7, 0).g, At(-7, 0).g, 0.02f);
}

TEST(MeshFiles, ThatAreDamagedSaySo) {
    // In turn: nothing at all, a vertex with two numbers, vertices that do not exist, an index
    // that is no number, and index 0, though counting starts at 1.
    for (const char* text : {"", "v 1 2\n", "v 1 2 3\nf 1 2 3", "v 1 2 3\nf 1 x 1", "v 0 0 0\nf 0 1 1"})
        EXPECT_THROW(Read(text), std::runtime_error) << text;
}
