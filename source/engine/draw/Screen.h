#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/draw/Pixels.h"
#include "engine/draw/Quad.h"
#include "engine/draw/WindowBounds.h"

struct SDL_Window;

namespace engine {

struct WindowOptions {
    std::string title;
    // The shape of the window, which becomes as large as the desktop allows. If `exact` is true, the window has exactly
    // this size.
    int width = 720;
    int height = 1280;
    bool exact = false;
    // Where the player last left the window, or std::nullopt the first time
    std::optional<WindowBounds> last;
    bool maximized = false;
};

class Screen {
public:
    virtual ~Screen() = default;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    virtual void Show(const Frame& frame) = 0;
    // Call this when the system has lost the contents of the window. The next frame is then drawn completely.
    virtual void Invalidate() {}
    virtual SDL_Window* Window() const { return nullptr; }
    // True if Show waits for the display, so that nothing else needs to limit the frame rate.
    virtual bool WaitsForDisplay() const { return false; }
    virtual void SetIcon(Pixels /*icon*/) {}
    // Returns the bounds to save for `WindowOptions::last`, or std::nullopt if the window is maximised or in full
    // screen.
    virtual std::optional<WindowBounds> BoundsToSave() const { return {}; }

    // Draws with the graphics processor, or in software if there is none. Returns `nullptr` if no window can be opened.
    static std::unique_ptr<Screen> OpenWindow(const WindowOptions& windowOptions);
    // Shows nothing. Screenshots are drawn on request.
    static std::unique_ptr<Screen> Headless(int width, int height);
};

}  // namespace engine
