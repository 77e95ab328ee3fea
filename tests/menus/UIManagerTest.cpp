/*
 * Checks how UIManager reads and stores its HD switch, and how it converts points between a
 * rectangle, the screen and the world. The conversions run on an overlay canvas and on one seen by
 * a camera, with the same results expected.
 */
#include "menus/UIManager.h"

#include <gtest/gtest.h>

#include "platform/draw/Camera.h"
#include "saves/SaveDataManager.h"
#include "support/TestGame.h"

TEST(UIManager, KeepsTheSwitchesThatPlayersChose) {
    TestGame game;
    struct Case {
        int stored;
        bool isOn;
    };
    // Of these values only -1 means off; 0 and 7 count as on.
    for (Case c : {Case{0, true}, {7, true}, {1, true}, {-1, false}}) {
        G::Save().SetInteger("isUsingHD", c.stored);
        G::UI()->Init();
        EXPECT_EQ(G::UI()->isUsingHD(), c.isOn) << c.stored;
    }
    int reloads = 0;
    G::UI()->OnLoadAllAtlasFinished += [&] { ++reloads; };
    // The last case above left the switch off, so this changes nothing and reloads nothing.
    G::UI()->SetGraphic_HD(false);
    EXPECT_EQ(reloads, 0);
    G::UI()->SetGraphic_HD(true);
    EXPECT_EQ(reloads, 1);
    EXPECT_EQ(G::Save().GetInteger("isUsingHD"), 1);
}

TEST(UIManager, FindsPlacesOnEveryKindOfCanvas) {
    for (CanvasMode mode : {CanvasMode::Overlay, CanvasMode::Camera}) {
        SCOPED_TRACE(EnumName(mode));
        TestGame game({.width = 960, .height = 540});
        SceneObject::Create("camera")->AddComponent<Camera>();
        SceneObject* box =
            game.Make(R"({"at": "topRight", "pos": [-100, -100], "size": [200, 200], "pivot": [0.5, 0.5]})");
        Canvas* canvas = Canvas::Of(box);
        canvas->mode = mode;
        game.Frame();

        // The canvas is drawn at half size: 960 - 100 * 0.5 = 910 and 540 - 100 * 0.5 = 490.
        // Likewise 5 pixels to the right are 10 local units.
        Vector3 screen = G::UI()->GetScreenPointFromRectTransform(box);
        EXPECT_NEAR(screen.x, 910, 0.01);
        EXPECT_NEAR(screen.y, 490, 0.01);
        Vector3 local = G::UI()->GetLocalPointFromScreenPoint(canvas, {915, 490}, box);
        EXPECT_NEAR(local.x, 10, 0.01);
        Vector3 world = G::UI()->GetWorldPointFromScreenPoint(canvas, {910, 490});
        EXPECT_NEAR(world.x, box->Position().x, 0.01);
    }
}
