#pragma once

#include <memory>

#include "engine/core/Geometry.h"
#include "engine/draw/Pixels.h"

namespace engine {

class Drawable;
class Screen;

// The image that the player sees: all drawable objects, as the cameras show them
class Display {
public:
    // Draws every frame on this screen from now on. Without a screen, nothing is drawn and the size is 720 x 1280.
    static void Open(std::unique_ptr<Screen> screen);
    static void Close();
    static Screen* GetScreen();
    static Vec2 Size();  // in pixels

    static void DrawFrame();
    // Draws the current scene into memory.
    static Pixels Screenshot();

private:
    friend class Drawable;
    static void Add(Drawable& drawable);
    static void Remove(Drawable& drawable);
};

}  // namespace engine
