#pragma once

#include <memory>
#include <string>

#include "engine/draw/Pixels.h"
#include "engine/draw/Quad.h"

struct SDL_Window;

namespace engine {

// Where the game is seen.
class Screen {
public:
    virtual ~Screen() = default;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    virtual void Show(const Frame& frame) = 0;
    // None without a window.
    virtual SDL_Window* Window() const { return nullptr; }
    // Whether showing a frame waits for the display, so that nobody else needs to.
    virtual bool WaitsForDisplay() const { return false; }

    // Draws with the graphics processor where there is one, else in software. None when no window can be opened.
    static std::unique_ptr<Screen> OpenWindow(const std::string& title, int width, int height);
    // Shows nothing and costs nothing; shots are drawn when they are asked for.
    static std::unique_ptr<Screen> Headless(int width, int height);
};

}  // namespace engine
