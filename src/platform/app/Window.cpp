#include "platform/app/Window.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <cstring>
#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "platform/app/Application.h"
#include "platform/app/PartialSwap.h"
#include "platform/base/Memory.h"
#include "platform/base/Screen.h"
#include "platform/draw/Renderer.h"
#include "platform/ui/Input.h"

struct Window::Handles {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    Application::Settings applied;
    std::optional<PartialSwap> partialSwap;
    std::vector<SDL_FingerID> fingers;  // on the glass; their index is the number that the game sees
    bool isMouseHeld = false;
    bool isChangeLarge = false;  // of the last frame
};

namespace {

constexpr SDL_FingerID NoFinger = -1;

bool HasDisplay() {
    return std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") != 0;
}

[[noreturn]] void ThrowError(const char* what) {
    throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

// SDL counts from the upper left, in units that may be larger than a pixel.
Vector2 ToScreen(SDL_Window* window, float x, float y) {
    int width, height;
    SDL_GetWindowSize(window, &width, &height);
    return {x * Screen::Width() / float(width), Screen::Height() - y * Screen::Height() / float(height)};
}

void ReportSize(SDL_Window* window) {
    int width, height;
    SDL_GL_GetDrawableSize(window, &width, &height);
    // Desks have coarser screens than this. There the window plays a telephone, however large it is.
    constexpr float leastDotsPerInch = 130;
    float dotsPerInch = 0;
    SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dotsPerInch, nullptr, nullptr);
    Screen::SetSize(width, height, dotsPerInch > leastDotsPerInch ? dotsPerInch / 25.4f : 0);
}

void ReportKey(const SDL_KeyboardEvent& event) {
    bool down = event.type == SDL_KEYDOWN;
    if (event.keysym.sym == SDLK_F11 && down && !event.repeat) {
        bool& fullScreen = Application::GetSettings().fullScreen;
        fullScreen = !fullScreen;
    }
    Input::ReportKey(event.keysym.sym == SDLK_AC_BACK ? "Escape" : SDL_GetKeyName(event.keysym.sym), down);
}

void ReportWindow(const SDL_WindowEvent& event, SDL_Window* window) {
    if (event.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
        ReportSize(window);
        // Pictures come in other sizes from now on. Few of them fit where the former ones were.
        Memory::Trim();
        // Only so the graphics driver learns of it.
        SDL_GL_SwapWindow(window);
    }
    // Whatever happened, the player may see an old picture, or nothing.
    Renderer::InvalidateScreen();
    if (event.event == SDL_WINDOWEVENT_MINIMIZED) Application::ReportPause(true);
    if (event.event == SDL_WINDOWEVENT_RESTORED) Application::ReportPause(false);
}

}  // namespace

Window::Window(int width, int height) : handles(new Handles) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is reported once, not as a mouse as well
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) ThrowError("no display");
    Renderer::ChooseContext();
    handles->window = SDL_CreateWindow("Game", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                       SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!handles->window) ThrowError("no window");
    SDL_SetWindowMinimumSize(handles->window, 320, 180);
    handles->context = SDL_GL_CreateContext(handles->window);
    if (!handles->context) ThrowError("no OpenGL ES");
    SDL_GL_SetSwapInterval(handles->applied.verticalSync);
    handles->partialSwap.emplace();
    SDL_DisableScreenSaver();
    SDL_StartTextInput();

    ReportSize(handles->window);
    Renderer::Start();
}

Window::~Window() {
    Renderer::Stop();
    SDL_GL_DeleteContext(handles->context);
    SDL_DestroyWindow(handles->window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    delete handles;
}

void Window::Resize(int width, int height) {
    if (SDL_Window* window = SDL_GL_GetCurrentWindow())
        SDL_SetWindowSize(window, width, height);
    else
        Screen::SetSize(width, height);
}

void Window::HandleEvents() {
    ApplySettings();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT: Application::Quit(); break;
            case SDL_WINDOWEVENT:
                ReportWindow(event.window, handles->window);
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) ForgetFingers();
                break;
            case SDL_RENDER_DEVICE_RESET: RestoreGraphics(); break;
            case SDL_KEYDOWN:
            case SDL_KEYUP: ReportKey(event.key); break;
            case SDL_TEXTINPUT: Input::ReportText(event.text.text); break;
            case SDL_MOUSEWHEEL: Input::ReportWheel(event.wheel.preciseY); break;
            case SDL_MOUSEMOTION:
                handles->isMouseHeld &= (event.motion.state & SDL_BUTTON_LMASK) != 0;
                ReportMouse(event.motion.x, event.motion.y);
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.button != SDL_BUTTON_LEFT) break;
                handles->isMouseHeld = event.type == SDL_MOUSEBUTTONDOWN;
                ReportMouse(event.button.x, event.button.y);
                break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP:
                ReportFinger(event.tfinger.fingerId, event.type,
                             {event.tfinger.x * Screen::Width(), (1 - event.tfinger.y) * Screen::Height()});
                break;
        }
    }
}

// Phones take the graphics from a game in the background. SDL has made a new context; it is empty.
void Window::RestoreGraphics() {
    handles->context = SDL_GL_GetCurrentContext();
    Renderer::Stop();
    Renderer::Start();
}

void Window::ReportMouse(int x, int y) {
    Input::ReportPointer(0, ToScreen(handles->window, float(x), float(y)), handles->isMouseHeld);
}

void Window::ReportFinger(int64_t id, uint32_t type, Vector2 position) {
    std::vector<SDL_FingerID>& fingers = handles->fingers;
    auto find = [&](SDL_FingerID which) { return std::find(fingers.begin(), fingers.end(), which); };
    if (type == SDL_FINGERDOWN) {
        if (find(id) != fingers.end()) ForgetFingers();  // nobody told that it was lifted
        auto free = find(NoFinger);
        if (free == fingers.end()) free = fingers.insert(free, NoFinger);
        *free = id;
    }
    auto finger = find(id);
    if (finger == fingers.end()) return;
    Input::ReportPointer(int(finger - fingers.begin()), position, type != SDL_FINGERUP);
    if (type == SDL_FINGERUP) *finger = NoFinger;
}

// Those that still lie there count again once they have been lifted and put down.
void Window::ForgetFingers() {
    handles->fingers.clear();
    handles->isMouseHeld = false;
    Input::ReportCancel();
}

void Window::ApplySettings() {
    const Application::Settings& wanted = Application::GetSettings();
    Application::Settings& applied = handles->applied;
    if (wanted.fullScreen != applied.fullScreen)
        SDL_SetWindowFullscreen(handles->window, wanted.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (wanted.verticalSync != applied.verticalSync) SDL_GL_SetSwapInterval(wanted.verticalSync);
    if (wanted.screenNeverSleeps != applied.screenNeverSleeps)
        wanted.screenNeverSleeps ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    applied = wanted;
}

void Window::WaitForEvent() {
    // Without an end, a signal to close the game would go unheard.
    SDL_WaitEventTimeout(nullptr, 500);
}

bool Window::Present() {
    Rect change = Renderer::TakeDirtyRect();
    bool isLarge = change.width * change.height >= Screen::Width() * Screen::Height() / 2;
    bool wasLarge = std::exchange(handles->isChangeLarge, isLarge);
    if (change.width == 0) return false;
    // Keeping it all pays where little of it changes, or not each time; the usual way is made for pictures
    // that move, and only it waits for the screen.
    bool isMoving = isLarge && wasLarge;
    if (!isMoving && handles->applied.verticalSync == 0 && handles->partialSwap->Show(change)) return true;
    SDL_GL_SwapWindow(handles->window);
    // Only a display waits for the picture. Without one, Mesa's software renderer would queue ever more
    // frames that it has not drawn yet.
    if (!HasDisplay()) glFinish();
    Renderer::InvalidateBackBuffer();
    return true;
}
