#include "platform/app/KeepingSwap.h"

#include <SDL.h>

#include <cstring>

#include "platform/base/Screen.h"

// The X window system has it: GLX_MESA_copy_sub_buffer. SDL has loaded the library if it uses that.
KeepingSwap::KeepingSwap() {
    if (std::strcmp(SDL_GetCurrentVideoDriver(), "x11") != 0) return;
    auto findIn = []<class Function>(const char* file, Function& function, const char* name) {
        void* library = SDL_LoadObject(file);
        function = library ? reinterpret_cast<Function>(SDL_LoadFunction(library, name)) : nullptr;
        return function != nullptr;
    };
    auto find = [&](auto& function, const char* name) { return findIn("libGL.so.1", function, name); };
    void* (*getDisplay)();
    unsigned long (*getWindow)();
    const char* (*getExtensions)(void* display, int screen);
    void (*(*getFunction)(const char* name))();
    if (!find(getDisplay, "glXGetCurrentDisplay") || !find(getWindow, "glXGetCurrentDrawable") ||
        !find(getExtensions, "glXQueryExtensionsString") || !find(getFunction, "glXGetProcAddressARB") ||
        !findIn("libX11.so.6", getGeometry, "XGetGeometry"))
        return;

    display = getDisplay();
    window = getWindow();
    const char* extensions = display && window ? getExtensions(display, 0) : nullptr;
    if (extensions && std::strstr(extensions, "GLX_MESA_copy_sub_buffer"))
        copy = reinterpret_cast<Copy>(getFunction("glXCopySubBufferMESA"));
}

// The player may have made the window smaller since the frame began. For a copy from beyond its edge the X
// window system would end the game.
bool KeepingSwap::HasSizeOfFrame() const {
    unsigned long root;
    int x, y;
    unsigned width, height, border, depth;
    return getGeometry(display, window, &root, &x, &y, &width, &height, &border, &depth) &&
           int(width) == Screen::Width() && int(height) == Screen::Height();
}

bool KeepingSwap::Show(const Rect& area) {
    if (!copy || !HasSizeOfFrame()) return false;
    copy(display, window, int(area.x), int(area.y), int(area.width), int(area.height));
    return true;
}
