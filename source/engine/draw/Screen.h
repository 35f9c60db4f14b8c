#pragma once

#include <memory>
#include <string>

#include "engine/draw/Pixels.h"
#include "engine/draw/Quad.h"
#include "engine/draw/WindowPlace.h"

struct SDL_Window;

namespace engine {

// How a window begins.
struct WindowWish {
    std::string title;
    // Its shape: it becomes as large as the usable part of the desktop allows. With `exact`, its size.
    int width = 720;
    int height = 1280;
    bool exact = false;
    // Where the player has left it; none the first time.
    std::optional<WindowPlace> last;
    bool maximized = false;
};

// Where the game is seen.
class Screen {
public:
    virtual ~Screen() = default;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    virtual void Show(const Frame& frame) = 0;
    // The system has forgotten what the window showed.
    virtual void ShowAnew() {}
    // None without a window.
    virtual SDL_Window* Window() const { return nullptr; }
    // Whether showing a frame waits for the display, so that nobody else needs to.
    virtual bool WaitsForDisplay() const { return false; }
    // What the desktop shows for it, multiplied by its alpha as all our pixels.
    virtual void SetIcon(Pixels /*icon*/) {}

    // Draws with the graphics processor where there is one, else in software. None when no window can be opened.
    static std::unique_ptr<Screen> OpenWindow(const WindowWish& wish);
    // Shows nothing and costs nothing; shots are drawn when they are asked for.
    static std::unique_ptr<Screen> Headless(int width, int height);
};

}  // namespace engine
