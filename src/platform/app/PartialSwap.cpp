#include "platform/app/PartialSwap.h"

#include <SDL.h>

#include <cstring>

// The X window system has it: GLX_MESA_copy_sub_buffer. SDL has loaded the library if it uses that.
PartialSwap::PartialSwap() {
    if (std::strcmp(SDL_GetCurrentVideoDriver(), "x11") != 0) return;
    auto find = []<class Function>(Function& function, const char* name, const char* file = "libGL.so.1") {
        void* library = SDL_LoadObject(file);
        function = library ? reinterpret_cast<Function>(SDL_LoadFunction(library, name)) : nullptr;
        return function != nullptr;
    };
    using ErrorHandler = int (*)(void* display, void* error);
    ErrorHandler (*setErrorHandler)(ErrorHandler);
    void* (*getDisplay)();
    unsigned long (*getWindow)();
    const char* (*getExtensions)(void* display, int screen);
    void (*(*getFunction)(const char* name))();
    if (!find(getDisplay, "glXGetCurrentDisplay") || !find(getWindow, "glXGetCurrentDrawable") ||
        !find(getExtensions, "glXQueryExtensionsString") || !find(getFunction, "glXGetProcAddressARB") ||
        !find(setErrorHandler, "XSetErrorHandler", "libX11.so.6"))
        return;
    // The player may make the window smaller while a frame is drawn. Part of the copy is then missing, for
    // which the X window system would end the game. The next frame has the new size.
    setErrorHandler([](void*, void*) { return 0; });

    display = getDisplay();
    window = getWindow();
    const char* extensions = display && window ? getExtensions(display, 0) : nullptr;
    if (extensions && std::strstr(extensions, "GLX_MESA_copy_sub_buffer"))
        copy = reinterpret_cast<Copy>(getFunction("glXCopySubBufferMESA"));
}

bool PartialSwap::Show(const Rect& area) {
    if (!copy) return false;
    copy(display, window, int(area.x), int(area.y), int(area.width), int(area.height));
    return true;
}
