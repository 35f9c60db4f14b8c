/*
 * Keeps the list of enabled cameras and converts between world and screen positions. Active copies
 * the list, drops spare cameras if there is a normal one, and sorts the rest; Main takes the first
 * of them. The conversions of points all build on WorldToPixels, whose y axis points down, so they
 * flip y for screen positions.
 */
#include "engine/draw/Camera.h"

#include <algorithm>

#include "engine/draw/Display.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE_COMPONENT(Camera);

namespace {
std::vector<Camera*> cameras;
std::vector<Camera*> shown;
}  // namespace

// The result is a shared list that the next call of Active or Main rebuilds, so don't keep it.
// Cameras of equal order stay in the order in which they were enabled.
const std::vector<Camera*>& Camera::Active() {
    shown = cameras;
    if (std::ranges::any_of(shown, [](const Camera* camera) { return !camera->spare; }))
        std::erase_if(shown, [](const Camera* camera) { return camera->spare; });
    // Sort each time, because `order` may change at any time.
    std::ranges::stable_sort(shown, {}, &Camera::order);
    return shown;
}

Camera* Camera::Main() { return Active().empty() ? nullptr : shown.front(); }

void Camera::Enabled() { cameras.push_back(this); }
void Camera::Disabled() { std::erase(cameras, this); }

float Camera::HalfWidth() const {
    const Vec2 screen = Display::Size();
    return screen.y > 0 ? halfHeight * screen.x / screen.y : 0;
}

Affine Camera::WorldToPixels() const {
    const Vec2 screen = Display::Size();
    const float zoom = screen.y / (2 * halfHeight);
    const Vec2 centre = Object().WorldPosition();
    // On a screen of 1080 x 1920 with a half height of 5, zoom is 192. For a camera at (1, 0), the
    // world point (1, 2) lands at (192 + 348, -384 + 960) = (540, 576).
    return {zoom, 0, 0, -zoom, screen.x / 2 - centre.x * zoom, screen.y / 2 + centre.y * zoom};
}

Vec2 Camera::WorldToScreen(Vec2 point) const {
    const Vec2 pixel = WorldToPixels() * point;
    return {pixel.x, Display::Size().y - pixel.y};
}

Vec2 Camera::ScreenToWorld(Vec2 point) const {
    return WorldToPixels().Inverse() * Vec2{point.x, Display::Size().y - point.y};
}

Rect Camera::View() const {
    const Vec2 half{HalfWidth(), halfHeight};
    return {Object().WorldPosition() - half, half * 2};
}

bool Camera::Shows(const SortingLayer& layer) const {
    return layers.empty() || std::ranges::find(layers, layer) != layers.end();
}

}  // namespace engine
