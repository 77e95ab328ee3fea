/*
 * Feeds SDL events into a real window and checks what the game makes of them, then checks when and
 * what the window draws. The order is the same throughout: events are pushed into SDL's queue,
 * HandleEvents takes them out, and a game frame makes them visible in Input or Application. The
 * drawing tests go on to call Present or read the screen back.
 */
#include <SDL.h>
#include <gtest/gtest.h>
#include <malloc.h>

#include "platform/app/Application.h"
#include "platform/app/Window.h"
#include "platform/base/Screen.h"
#include "platform/ui/Input.h"
#include "support/GraphicsContext.h"
#include "support/TestGame.h"

// SDL_Event is a union whose members all begin with the type, so it is set last, after the caller
// has filled in one member. SDL copies the event into its queue, so the local may go away.
static void Push(SDL_Event event, Uint32 type) {
    event.type = type;
    SDL_PushEvent(&event);
}

TEST(Window, TellsWhatThePlayerDoes) {
    TestGame game;
    KeepGraphicsLoaded();
    Window window(400, 300);
    EXPECT_EQ(Screen::Size(), (Vector2{400, 300}));

    Push({.button = {.button = SDL_BUTTON_LEFT, .x = 100, .y = 50}}, SDL_MOUSEBUTTONDOWN);
    Push({.key = {.keysym = {.sym = SDLK_AC_BACK}}}, SDL_KEYDOWN);
    Push({.window = {.event = SDL_WINDOWEVENT_MINIMIZED}}, SDL_WINDOWEVENT);
    window.HandleEvents();
    game.Frame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);
    // SDL counts y from the top: 300 - 50 = 250.
    EXPECT_EQ(Input::PointerPosition(), (Vector2{100, 250}));  // counted from below
    EXPECT_TRUE(Input::WentDown("Escape"));
    EXPECT_TRUE(Application::IsPaused());

    Push({.window = {.event = SDL_WINDOWEVENT_RESTORED}}, SDL_WINDOWEVENT);
    Push({}, SDL_QUIT);
    window.HandleEvents();
    game.Frame();
    EXPECT_FALSE(Application::IsPaused());
    EXPECT_EQ(game.ended, EndKind::Quit);
}

TEST(Window, ShowsAFrameOnlyWhenItLooksNew) {
    TestGame game;
    KeepGraphicsLoaded();
    Window window(400, 300);
    SceneObject* box =
        game.Make(R"({ "at": "topLeft", "size": [100, 100], "Image": { "color": "#FF0000" } })");
    auto isShown = [&] {
        window.HandleEvents();
        game.Frame();
        return window.Present();
    };
    // The first frame may be shown or not, so its result is not looked at. Only from the second
    // one on is there an earlier picture to compare with.
    isShown();
    EXPECT_FALSE(isShown());
    box->SetAnchoredPosition({1, 0});
    EXPECT_TRUE(isShown());
    EXPECT_FALSE(isShown());
    // Any of these may have wiped the picture away.
    for (int event : {SDL_WINDOWEVENT_EXPOSED, SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_SIZE_CHANGED}) {
        Push({.window = {.event = Uint8(event)}}, SDL_WINDOWEVENT);
        EXPECT_TRUE(isShown()) << event;
        EXPECT_FALSE(isShown()) << event;
    }
}

TEST(Window, KeepsNoFormerFramesInMemory) {
    TestGame game;
    KeepGraphicsLoaded();
    Window window(1280, 720);
    auto show = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame) {
            // The sprites move by one with each frame, so no two neighbouring frames look the same
            // and none can be left out as unchanged.
            Renderer::Begin(1280, 720, Color::Black);
            for (int i = 0; i < 20; ++i)
                Renderer::DrawSprite(nullptr, Matrix(), {float(frame), 0, 1280, 720}, {1, 0, 0, 0.5f});
            Renderer::End();
            window.Present();
        }
    };
    // The first hundred frames fill whatever is kept on purpose. Only what the second hundred add
    // is measured, in bytes that malloc has handed out, and it must stay below 2 MiB.
    show(100);
    size_t before = mallinfo2().uordblks;
    show(100);
    EXPECT_LT(mallinfo2().uordblks, before + (2 << 20));
}

TEST(Window, NumbersFingersFromZero) {
    TestGame game;
    KeepGraphicsLoaded();
    Window window(400, 300);
    // SDL gives finger positions as fractions of the window, counted from the top. For the second
    // finger, 0.25 of 400 is 100, and 0 from above is 300 from below. The ids 71 and 72 have to
    // become 0 and 1.
    Push({.tfinger = {.fingerId = 71, .x = 0.5f, .y = 0.5f}}, SDL_FINGERDOWN);
    Push({.tfinger = {.fingerId = 72, .x = 0.25f, .y = 0}}, SDL_FINGERDOWN);
    window.HandleEvents();
    game.Frame();
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::Touches()[1].finger, 1);
    EXPECT_EQ(Input::Touches()[1].position, (Vector2{100, 300}));

    // The first finger's number is free for the next one.
    Push({.tfinger = {.fingerId = 71, .x = 0.5f, .y = 0.5f}}, SDL_FINGERUP);
    window.HandleEvents();
    // Two frames, so that the lifted touch has been reported and is gone before the next finger
    // comes down.
    game.Frames(2);
    Push({.tfinger = {.fingerId = 73, .x = 0.75f, .y = 1}}, SDL_FINGERDOWN);
    window.HandleEvents();
    game.Frame();
    ASSERT_EQ(Input::Touches().size(), 2u);
    // The order of the touches is left open. The remaining finger is number 1, so a sum of 1 means
    // that the new one got 0.
    EXPECT_EQ(Input::Touches()[0].finger + Input::Touches()[1].finger, 1);
}

// No event tells that the first finger was lifted. Either the window loses the focus, or the same
// id comes down a second time, and both must end the old touch.
TEST(Window, TakesTheNextTapWhenAFingerWasLiftedUnseen) {
    struct Case {
        const char* name;
        SDL_FingerID next;
        bool hasLostFocus;
    };
    for (const Case& c : {Case{"a phone call", 72, true}, {"the same finger comes down again", 71, false}}) {
        SCOPED_TRACE(c.name);
        TestGame game;
        KeepGraphicsLoaded();
        Window window(400, 300);
        Push({.tfinger = {.fingerId = 71, .x = 0.5f, .y = 0.5f}}, SDL_FINGERDOWN);
        window.HandleEvents();
        game.Frame();
        if (c.hasLostFocus) Push({.window = {.event = SDL_WINDOWEVENT_FOCUS_LOST}}, SDL_WINDOWEVENT);
        Push({.tfinger = {.fingerId = c.next, .x = 0.25f, .y = 0.5f}}, SDL_FINGERDOWN);
        window.HandleEvents();
        game.Frame();
        ASSERT_EQ(Input::Touches().size(), 1u);
        // The new finger came down in the same batch of events, yet the old touch has to be
        // cancelled in a frame of its own. The new one begins in the frame after, so the game
        // never sees both in one.
        EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Cancelled);
        game.Frame();
        ASSERT_EQ(Input::Touches().size(), 1u);
        EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);
        EXPECT_EQ(Input::Touches()[0].position, (Vector2{100, 150}));
    }
}

TEST(Window, ShowsTheSameOnceAPhoneHadTakenItsGraphics) {
    TestGame game;
    KeepGraphicsLoaded();
    Window window(400, 300);
    game.Make(
        R"({ "size": [300, 100], "Image": { "color": "#FF0000" }, "children": [{ "Text": "Hello" }] })");
    game.Frame();
    Pixels before = Renderer::ReadScreen();

    SDL_Window* shown = SDL_GL_GetCurrentWindow();
    // Textures, buffers and shaders belong to the context and are lost with it. The new context
    // for the same window starts empty, and the event is what tells the window to load them again.
    // An image and a text are on the screen, and the picture must be equal byte for byte.
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    SDL_GL_CreateContext(shown);
    Push({}, SDL_RENDER_DEVICE_RESET);
    window.HandleEvents();
    game.Frame();
    EXPECT_EQ(Renderer::ReadScreen().rgba, before.rgba);
}
