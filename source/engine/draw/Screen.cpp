#include "engine/draw/Screen.h"

#include <SDL.h>

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/draw/GpuRenderer.h"
#include "engine/draw/SoftwareRenderer.h"

namespace engine {

namespace {

void TellSize(int width, int height) {
    Device::Facts().ScreenWidth = width;
    Device::Facts().ScreenHeight = height;
}

class HeadlessScreen final : public Screen {
public:
    HeadlessScreen(int width, int height) : width(width), height(height) { TellSize(width, height); }
    int Width() const override { return width; }
    int Height() const override { return height; }
    void Show(const Frame&) override {}

private:
    int width;
    int height;
};

class WindowScreen final : public Screen {
public:
    explicit WindowScreen(SDL_Window* window) : window(window), gpu(GpuRenderer::Open(window)) {
        // Without a graphics processor SDL would still send the surface through its slow imitation.
        if (!gpu) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        LogInfo("Drawing with {}.", gpu ? gpu->Name() : "the processor");
        TellSize(Width(), Height());
        SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &Device::Facts().ScreenDpi, nullptr, nullptr);
    }
    ~WindowScreen() override {
        gpu.reset();
        SDL_DestroyWindow(window);
    }
    int Width() const override { return Size().first; }
    int Height() const override { return Size().second; }
    SDL_Window* Window() const override { return window; }
    bool WaitsForDisplay() const override { return gpu && gpu->WaitsForDisplay(); }

    void Show(const Frame& frame) override {
        if (gpu) {
            gpu->Draw(frame);
            return;
        }
        const Pixels& picture = software.Draw(frame);
        SDL_Surface* surface = SDL_GetWindowSurface(window);
        if (!surface || SDL_LockSurface(surface) != 0) return;
        SDL_ConvertPixels(std::min(surface->w, picture.width), std::min(surface->h, picture.height),
                          SDL_PIXELFORMAT_XRGB8888, picture.data.data(), picture.width * 4, surface->format->format,
                          surface->pixels, surface->pitch);
        SDL_UnlockSurface(surface);
        SDL_UpdateWindowSurface(window);
    }

private:
    std::pair<int, int> Size() const {
        int width = 0, height = 0;
        SDL_GetWindowSize(window, &width, &height);
        return {width, height};
    }

    SDL_Window* window;
    std::unique_ptr<GpuRenderer> gpu;
    SoftwareRenderer software;
};

}  // namespace

std::unique_ptr<Screen> Screen::OpenWindow(const std::string& title, int width, int height) {
    // Left to itself, the library ends up drawing where nobody looks; and Wayland complains when it can't be there.
    if (!SDL_getenv("SDL_VIDEODRIVER"))
        SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_getenv("XDG_RUNTIME_DIR") ? "x11,wayland,KMSDRM" : "x11,KMSDRM");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // see Device::KeepScreenOn
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;
    SDL_Window* window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                          SDL_WINDOW_RESIZABLE);
    if (!window) {
        LogError("The window can't be opened: {}", SDL_GetError());
        return nullptr;
    }
    return std::make_unique<WindowScreen>(window);
}

std::unique_ptr<Screen> Screen::Headless(int width, int height) {
    return std::make_unique<HeadlessScreen>(width, height);
}

}  // namespace engine
