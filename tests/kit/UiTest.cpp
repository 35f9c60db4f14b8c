/*
 * Drives the interface as a player would: positions go through the main camera to screen pixels,
 * simulated input follows, and frames run so that the objects can react. The constructor creates
 * the camera that OnScreen needs.
 */
#include "tests/kit/UiTest.h"

#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"

namespace kit {

using namespace engine;

UiTest::UiTest() { SceneObject::Create("Camera").Add<Camera>(); }

SceneObject& UiTest::Build(std::string_view markup) {
    SceneObject& built = BuildObject(ParseMarkup(markup, "test"));
    RunFrame();
    return built;
}

Vec2 UiTest::OnScreen(const SceneObject& object) { return OnScreen(object.WorldRect().Center()); }
Vec2 UiTest::OnScreen(Vec2 worldPoint) { return Camera::Main()->WorldToScreen(worldPoint); }

void UiTest::Tap(const SceneObject& object) { Tap(OnScreen(object)); }
void UiTest::Tap(Vec2 screenPoint) {
    Input::Press(screenPoint);
    // Press and release arrive before the same frame.
    Input::Release(screenPoint);
    RunFrames(2);
}

void UiTest::Drag(Vec2 from, Vec2 to) {
    Input::Press(from);
    RunFrame();
    // A drag from x = 0 to 100 stops at 25, 50, 75 and 100, with a frame after each, so that
    // objects see movement and not one jump.
    for (const float part : {0.25f, 0.5f, 0.75f, 1.0f}) {
        Input::Move(Lerp(from, to, part));
        RunFrame();
    }
    Input::Release(to);
    RunFrame();
}

void UiTest::PressBack() {
    Input::PressKey(Key::Back);
    RunFrame();
    Input::ReleaseKey(Key::Back);
    Run(1);
}

}  // namespace kit
