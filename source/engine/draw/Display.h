#pragma once

#include <memory>

#include "engine/core/Geometry.h"
#include "engine/draw/Pixels.h"

namespace engine {

class Drawable;
class Screen;

// The one picture that the player sees: what the cameras show of everything drawable.
class Display {
public:
    // From now on every frame is drawn there. Without a screen nothing is drawn, and its size is 720 x 1280.
    static void Open(std::unique_ptr<Screen> screen);
    static void Close();
    static Screen* GetScreen();
    static Vec2 Size();  // in pixels

    static void DrawFrame();
    // Draws the scene as it stands.
    static Pixels Shot();

private:
    friend class Drawable;
    static void Add(Drawable& drawable);
    static void Remove(Drawable& drawable);
};

}  // namespace engine
