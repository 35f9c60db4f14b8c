#pragma once

#include <string_view>

#include "engine/draw/Canvas.h"
#include "tests/kit/WorldTest.h"

namespace kit {

// A test with a camera and simulated touches.
class UiTest : public WorldTest {
protected:
    UiTest();

    // Builds objects from the text of a scene file. Runs a frame, so that they are on their canvas.
    engine::SceneObject& Build(std::string_view markup);

    // Returns the centre of an object, or a point in the world, in screen pixels.
    engine::Vec2 OnScreen(const engine::SceneObject& object);
    engine::Vec2 OnScreen(engine::Vec2 worldPoint);
    void Tap(const engine::SceneObject& object);
    void Tap(engine::Vec2 screenPoint);
    // Presses at `from`, moves to `to` over a few frames, and releases.
    void Drag(engine::Vec2 from, engine::Vec2 to);
    // Presses the device's back key, and runs frames for a second.
    void PressBack();
};

}  // namespace kit
