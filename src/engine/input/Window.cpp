#include "engine/input/Window.h"

#include <SDL2/SDL.h>

#include <stdexcept>

namespace engine {

static SDL_Window* window = nullptr;
static SDL_GLContext context = nullptr;

void Window::Open(const std::string& p_title, int p_width, int p_height) {
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    const bool isReady = SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) == 0;
    const std::string driver = isReady ? SDL_GetCurrentVideoDriver() : "";
    if (driver.empty() || driver == "offscreen" || driver == "dummy")
        throw std::runtime_error("there is no display to play on; --picture FILE plays without one");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    window = SDL_CreateWindow(p_title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, p_width, p_height,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) context = SDL_GL_CreateContext(window);
    if (!context) throw std::runtime_error(SDL_GetError());
    SDL_GL_SetSwapInterval(1);
}

bool Window::isOpen() { return window != nullptr; }

void Window::Close() {
    SDL_GL_DeleteContext(context);
    SDL_DestroyWindow(window);
    window = nullptr;
    SDL_Quit();
}

void Window::Show() { SDL_GL_SwapWindow(window); }

bool Window::isClosing() { return SDL_QuitRequested(); }

float Window::dotsPerInch() {
    float dots = 0;
    const bool isKnown = window && SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dots, nullptr, nullptr) == 0 && dots > 0;
    return isKnown ? dots : 96;
}

void Window::KeepAwake(bool p_isAwake) {
    if (!window) return;
    if (p_isAwake) SDL_DisableScreenSaver();
    else SDL_EnableScreenSaver();
}

}  // namespace engine
