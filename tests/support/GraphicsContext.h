#pragma once

#include <SDL.h>

#include <cstdlib>
#include <stdexcept>

#include "platform/draw/Renderer.h"

// The driver stays in memory between tests: loading it takes longer than most of them.
inline void KeepGraphicsLoaded() {
    [[maybe_unused]] static const bool isLoaded = [] {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        Renderer::ChooseContext();
        return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
    }();
}

// Lets a test or benchmark draw without a display.
class GraphicsContext {
public:
    GraphicsContext(int width, int height) {
        KeepGraphicsLoaded();
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
        Renderer::ChooseContext();
        window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL);
        context = window ? SDL_GL_CreateContext(window) : nullptr;
        if (!context) throw std::runtime_error(SDL_GetError());
        Renderer::Start();
    }
    ~GraphicsContext() {
        Renderer::Stop();
        SDL_GL_DeleteContext(context);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    GraphicsContext(const GraphicsContext&) = delete;
    GraphicsContext& operator=(const GraphicsContext&) = delete;

private:
    SDL_Window* window;
    SDL_GLContext context;
};
