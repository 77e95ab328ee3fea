/*
 * Checks what the UI manager answers about the back key, the HD switch, chapter numbers, story
 * file names and canvas positions. It is reached through G::UI(), and what it works on is put into
 * the save data, the chapter list or the current story first, so a TestGame is built before
 * anything else.
 */
#include "ui/framework/UIManager.h"

#include <gtest/gtest.h>

#include "core/data/SaveDataManager.h"
#include "core/engine/G.h"
#include "platform/draw/Camera.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/StoryManager.h"
#include "support/TestGame.h"

namespace {

// Counts its closings but stays in the queue, so the test decides when a handler goes. As a
// RefTarget it can also end the references to itself while its handler is still queued.
struct OpenScreen : RefTarget {
    void Close() { ++closed; }
    int closed = 0;
};

}  // namespace

TEST(BackKey, ClosesWhatWasOpenedLast) {
    TestGame game;
    OpenScreen scene, lower, upper;
    G::UI()->UpdateAndroidBackButton({&scene, &OpenScreen::Close});
    // Adding lower again moves it above upper, which is why both presses reach it. One removal
    // then takes it out for good: once upper is gone too, the key falls through to the scene.
    for (OpenScreen* screen : {&lower, &upper, &lower})
        G::UI()->AddAndroidQueue({screen, &OpenScreen::Close});

    game.Key("Escape");
    game.Key("Escape");  // still there until it has gone by itself
    EXPECT_EQ(lower.closed, 2);
    G::UI()->RemoveAndroidQueue({&lower, &OpenScreen::Close});
    game.Key("Escape");
    EXPECT_EQ(upper.closed, 1);
    EXPECT_EQ(scene.closed, 0);

    upper.EndReferences();  // as when its scene closes under it
    game.Key("Escape");
    EXPECT_EQ(scene.closed, 1);
    EXPECT_EQ(lower.closed + upper.closed, 3);
}

TEST(UIManager, KeepsTheSwitchesThatPlayersChose) {
    TestGame game;
    struct Case {
        int stored;
        bool isOn;
    };
    for (Case c : {Case{0, true}, {7, true}, {1, true}, {-1, false}}) {
        // A stored 0 counts as on, just as 7 does; of these values only -1 means off.
        G::Save().SetInteger("isUsingHD", c.stored);
        G::UI()->Init();
        EXPECT_EQ(G::UI()->isUsingHD(), c.isOn) << c.stored;
    }
    int reloads = 0;
    G::UI()->OnLoadAllAtlasFinished += [&] { ++reloads; };
    // The loop ended with -1, so HD is already off here and setting it to false changes nothing.
    // Only the real change to true loads the atlases again.
    G::UI()->SetGraphic_HD(false);
    EXPECT_EQ(reloads, 0);
    G::UI()->SetGraphic_HD(true);
    EXPECT_EQ(reloads, 1);
    EXPECT_EQ(G::Save().GetInteger("isUsingHD"), 1);
}

TEST(UIManager, NumbersChaptersThroughAllEpisodes) {
    TestGame game;
    auto& chapters = G::Chapter().Chapters;
    for (int episode = 1; episode <= 3; ++episode)
        for (int i = 0; i < 5; ++i) {
            auto row = std::make_shared<ChapterDB>();
            // The ids run from 10101 to 10103, five chapters each, which the index into the list
            // below relies on.
            row->EpisodeId = 10100 + episode;
            chapters.push_back(std::make_unique<Chapter>(row));
        }
    struct Case {
        int episode, position, number;
    };
    for (Case c : {Case{1, 0, 0}, {1, 3, 3}, {2, 0, 5}, {3, 2, 11}})
        EXPECT_EQ(G::UI()->GetChapterNumber(*chapters[(c.episode - 1) * 5 + c.position]), c.number)
            << "episode " << c.episode << " position " << c.position;
}

TEST(UIManager, NamesFilesByStory) {
    TestGame game;
    auto row = std::make_shared<StoryDB>();
    row->Id = 12;
    Story story(row);
    G::Story().SetCurrentStory(&story);
    // Each ### becomes the story's id padded to three digits; a name without it comes back as it
    // was.
    EXPECT_EQ(G::UI()->GetFilenameByStory("frame_###_###"), "frame_012_012");
    EXPECT_EQ(G::UI()->GetFilenameByStory("frame"), "frame");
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

        Vector3 screen = G::UI()->GetScreenPointFromRectTransform(box);
        // A canvas unit is half a pixel in this window: 100 units from the corner are 50 pixels,
        // so 960 - 50 = 910 and 540 - 50 = 490.
        EXPECT_NEAR(screen.x, 910, 0.01);
        EXPECT_NEAR(screen.y, 490, 0.01);
        Vector3 local = G::UI()->GetLocalPointFromScreenPoint(canvas, {915, 490}, box);
        // Five pixels right of the middle are 10 units, counted from the pivot in the centre.
        EXPECT_NEAR(local.x, 10, 0.01);
        Vector3 world = G::UI()->GetWorldPointFromScreenPoint(canvas, {910, 490});
        EXPECT_NEAR(world.x, box->Position().x, 0.01);
    }
}
