/*
 * Lets a test handle the interface like a player: it builds objects from markup, finds them on the
 * screen through the main camera, and taps, drags or goes back. The gestures run frames
 * themselves, so the game can react before they return.
 */
#include "tests/kit/InterfaceTest.h"

#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"

namespace kit {

using namespace engine;

// OnScreen needs a main camera.
InterfaceTest::InterfaceTest() { SceneObject::Create("Camera").Add<Camera>(); }

SceneObject& InterfaceTest::Build(std::string_view markup) {
    SceneObject& built = BuildObject(ParseMarkup(markup, "test"));
    RunFrame();
    return built;
}

Vec2 InterfaceTest::OnScreen(const SceneObject& object) { return OnScreen(object.WorldRect().Center()); }
Vec2 InterfaceTest::OnScreen(Vec2 worldPoint) { return Camera::Main()->WorldToScreen(worldPoint); }

void InterfaceTest::Tap(const SceneObject& object) { Tap(OnScreen(object)); }
void InterfaceTest::Tap(Vec2 screenPoint) {
    // Unlike in Drag, no frame runs between press and release.
    Input::Press(screenPoint);
    Input::Release(screenPoint);
    RunFrames(2);
}

void InterfaceTest::Drag(Vec2 from, Vec2 to) {
    Input::Press(from);
    RunFrame();
    // A drag from 0 to 100 stops at 25, 50, 75 and 100 for a frame each, instead of jumping.
    for (const float part : {0.25f, 0.5f, 0.75f, 1.0f}) {
        Input::Move(Lerp(from, to, part));
        RunFrame();
    }
    Input::Release(to);
    RunFrame();
}

void InterfaceTest::PressBack() {
    Input::PressKey(Key::Back);
    RunFrame();
    Input::ReleaseKey(Key::Back);
    Run(1);
}

}  // namespace kit
