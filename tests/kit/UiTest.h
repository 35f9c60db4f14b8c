#pragma once

#include <string_view>

#include "engine/draw/Canvas.h"
#include "tests/kit/WorldTest.h"

namespace kit {

// A world with a camera, and a player's finger.
class UiTest : public WorldTest {
protected:
    UiTest();

    // From the text of a scene file; it has its canvas when a frame has passed.
    engine::SceneObject& Build(std::string_view markup);

    // The middle of an object, or a point of the world, in pixels of the screen.
    engine::Vec2 OnScreen(const engine::SceneObject& object);
    engine::Vec2 OnScreen(engine::Vec2 worldPoint);
    void Tap(const engine::SceneObject& object);
    void Tap(engine::Vec2 screenPoint);
    // Presses, moves there over a few frames and releases.
    void Drag(engine::Vec2 from, engine::Vec2 to);
    // The phone's back key; then what follows comes to an end.
    void PressBack();
};

}  // namespace kit
