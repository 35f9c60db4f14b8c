#include "engine/draw/Screen.h"

#include <SDL.h>
#include <algorithm>
#include <optional>
#include <string_view>
#include <utility>

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/draw/DisplayLoss.h"
#include "engine/draw/GpuRenderer.h"
#include "engine/draw/SoftwareRenderer.h"

namespace engine {

namespace {

// The usual borders (left, top, right, bottom), until the window is visible and reports its own
constexpr SDL_Rect usualBorders{1, 32, 1, 1};

void ReportSize(int width, int height) {
    Device::Facts().ScreenWidth = width;
    Device::Facts().ScreenHeight = height;
}

std::uint32_t WithoutAlpha(std::uint32_t pixel) {
    const std::uint32_t alpha = pixel >> 24;
    if (alpha == 0) return 0;
    const auto channel = [=](int shift) { return std::min((pixel >> shift & 255) * 255 / alpha, 255u) << shift; };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

int DisplayOf(const WindowBounds& bounds) {
    const SDL_Rect rect{bounds.left, bounds.top, bounds.width, bounds.height};
    return SDL_GetRectDisplayIndex(&rect);
}

// Returns the part of the display that a window can use, without the window's borders.
WindowBounds UsableArea(int display, const SDL_Rect& borders) {
    SDL_Rect area{0, 0, 1024, 768};
    SDL_GetDisplayUsableBounds(display, &area);
    return {area.x + borders.x, area.y + borders.y, area.w - borders.x - borders.w, area.h - borders.y - borders.h};
}

WindowBounds InitialBounds(const WindowOptions& windowOptions, const SDL_Rect& borders) {
    constexpr int mainDisplay = 0;
    const std::optional<WindowBounds>& last = windowOptions.last;
    const WindowBounds area = UsableArea(last ? std::max(mainDisplay, DisplayOf(*last)) : mainDisplay, borders);
    if (last) return last->MovedInto(area);
    if (!windowOptions.exact) return WindowBounds::LargestIn(area, windowOptions.width, windowOptions.height);
    return {area.left + (area.width - windowOptions.width) / 2,
            area.top + std::max(0, area.height - windowOptions.height) / 2, windowOptions.width, windowOptions.height};
}

WindowBounds BoundsOf(SDL_Window* window) {
    WindowBounds bounds;
    SDL_GetWindowPosition(window, &bounds.left, &bounds.top);
    SDL_GetWindowSize(window, &bounds.width, &bounds.height);
    return bounds;
}
bool HaveSameSize(const WindowBounds& one, const WindowBounds& other) {
    return one.width == other.width && one.height == other.height;
}

// Waits until the desktop reports the borders (left, top, right, bottom), but not longer than 0.2 s.
std::optional<SDL_Rect> AwaitBorders(SDL_Window* window) {
    constexpr int maxTries = 20;
    for (int tries = 0; tries < maxTries; ++tries) {
        SDL_PumpEvents();
        SDL_Rect borders{};
        SDL_GetWindowBordersSize(window, &borders.y, &borders.x, &borders.h, &borders.w);
        if (borders.y > 0) return borders;
        SDL_Delay(10);
    }
    return {};
}

class HeadlessScreen final : public Screen {
public:
    HeadlessScreen(int width, int height) : width(width), height(height) { ReportSize(width, height); }
    int Width() const override { return width; }
    int Height() const override { return height; }
    void Show(const Frame&) override {}

private:
    int width;
    int height;
};

// Ends SDL's video system when it is destroyed.
class WindowScreen final : public Screen {
public:
    explicit WindowScreen(SDL_Window* window) : window(window), gpu(GpuRenderer::Open(window)) {
        // Without a graphics processor, SDL would still send each frame through its slow emulation. Only X11 works
        // without that, so turn it off there.
        const char* driver = SDL_GetCurrentVideoDriver();
        if (!gpu && driver && std::string_view(driver) == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        LogInfo("Drawing with {}.", gpu ? gpu->Name() : "the processor");
        SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &Device::Facts().ScreenDpi, nullptr, nullptr);
    }
    ~WindowScreen() override {
        if (IsDisplayLost()) {
            static_cast<void>(gpu.release());  // closing it would use the lost display
            return;
        }
        gpu.reset();
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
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
        const Pixels& image = software.Draw(frame);
        if (std::exchange(isInvalid, false))
            Send(image, {{0, 0, image.width, image.height}});
        else if (!software.Changed().empty())
            Send(image, software.Changed());
    }

    std::optional<WindowBounds> BoundsToSave() const override {
        const WindowBounds bounds = BoundsOf(window);
        SDL_Rect display{};
        SDL_GetDisplayBounds(std::max(0, SDL_GetWindowDisplayIndex(window)), &display);
        const bool isFullScreen = bounds.width >= display.w && bounds.height >= display.h;
        if (isFullScreen || (SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED)) return {};
        return HaveSameSize(bounds, fitted) ? bounds.Resized(wanted.width, wanted.height) : bounds;
    }

    void Invalidate() override { isInvalid = true; }
    bool CanShow() const { return gpu || SDL_GetWindowSurface(window); }

    // Moves and resizes the window, unless a window manager has already chosen another size than `requested`.
    void Place(const WindowBounds& requested, const WindowBounds& newFitted, const WindowBounds& newWanted) {
        wanted = newWanted;
        fitted = BoundsOf(window);
        if (!HaveSameSize(fitted, requested)) return;
        fitted = newFitted;
        SDL_SetWindowSize(window, fitted.width, fitted.height);
        SDL_SetWindowPosition(window, fitted.left, fitted.top);
    }

    void SetIcon(Pixels icon) override {
        for (std::uint32_t& pixel : icon.data) pixel = WithoutAlpha(pixel);
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.data.data(), icon.width, icon.height, 32,
                                                                  icon.width * 4, SDL_PIXELFORMAT_ARGB8888);
        if (surface) SDL_SetWindowIcon(window, surface);
        SDL_FreeSurface(surface);
    }

private:
    void Send(const Pixels& image, const std::vector<Clip>& parts) {
        SDL_Surface* surface = SDL_GetWindowSurface(window);
        if (!surface || SDL_LockSurface(surface) != 0) return;
        std::vector<SDL_Rect> sent;
        for (const Clip& part : parts) {
            const int right = std::min(part.right, surface->w), bottom = std::min(part.bottom, surface->h);
            if (part.left >= right || part.top >= bottom) continue;
            sent.push_back({part.left, part.top, right - part.left, bottom - part.top});
            auto* to = static_cast<std::uint8_t*>(surface->pixels) + part.top * surface->pitch +
                       part.left * surface->format->BytesPerPixel;
            SDL_ConvertPixels(sent.back().w, sent.back().h, SDL_PIXELFORMAT_XRGB8888, image.Row(part.top) + part.left,
                              image.width * 4, surface->format->format, to, surface->pitch);
        }
        SDL_UnlockSurface(surface);
        SDL_UpdateWindowSurfaceRects(window, sent.data(), static_cast<int>(sent.size()));
    }

    std::pair<int, int> Size() const {
        // On a scaled display, the surface may have fewer pixels than the window.
        if (const SDL_Surface* surface = gpu ? nullptr : SDL_GetWindowSurface(window)) return {surface->w, surface->h};
        int width = 0, height = 0;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        return {width, height};
    }

    SDL_Window* window;
    std::unique_ptr<GpuRenderer> gpu;
    SoftwareRenderer software;
    bool isInvalid = true;
    // The window was opened with the size of `fitted`, which may be smaller than `wanted`. Until the player resizes it,
    // the size of `wanted` is saved, so that the window grows again on a larger display.
    WindowBounds fitted, wanted;
};

}  // namespace

std::unique_ptr<Screen> Screen::OpenWindow(const WindowOptions& windowOptions) {
    // Name the drivers, because SDL might otherwise choose one that draws where nobody can see it. Leave out Wayland if
    // it can't be running, because it would log errors.
    if (!SDL_getenv("SDL_VIDEODRIVER"))
        SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_getenv("XDG_RUNTIME_DIR") ? "x11,wayland,KMSDRM" : "x11,KMSDRM");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // see Device::KeepScreenOn
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;
    const WindowBounds bounds = InitialBounds(windowOptions, usualBorders);
    SDL_Window* window =
        SDL_CreateWindow(windowOptions.title.c_str(), bounds.left, bounds.top, bounds.width, bounds.height,
                         SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIDDEN | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) {
        LogError("Can't open the window: {}", SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    // This may replace the window, so show it only afterwards. Only a visible window has borders.
    auto screen = std::make_unique<WindowScreen>(window);
    SDL_ShowWindow(window);
    if (!screen->CanShow()) {
        LogError("Can't draw to the window: {}", SDL_GetError());
        return nullptr;
    }
    const WindowBounds fitted = InitialBounds(windowOptions, AwaitBorders(window).value_or(usualBorders));
    // Without a saved size, the window should fill any display.
    screen->Place(bounds, fitted,
                  windowOptions.last.value_or(WindowBounds{0, 0, 10 * windowOptions.width, 10 * windowOptions.height}));
    if (windowOptions.maximized) SDL_MaximizeWindow(window);
    ReportSize(screen->Width(), screen->Height());
    return screen;
}

std::unique_ptr<Screen> Screen::Headless(int width, int height) {
    return std::make_unique<HeadlessScreen>(width, height);
}

}  // namespace engine
