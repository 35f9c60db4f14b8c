/*
 * Builds each frame from the enabled drawables and passes it to the open screen or, for a
 * screenshot, to the software renderer. Collect lets every active camera go through all drawables,
 * and each drawable opens a group with its sorting values before it adds anything to the shared
 * painter. The list of drawables itself is therefore unsorted. Size also works without a screen,
 * so layout doesn't depend on one.
 */
#include "engine/draw/Display.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Font.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SoftwareRenderer.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

auto& screen = *new std::unique_ptr<Screen>;  // never destroyed: on exit, the desktop closes the window
std::vector<Drawable*> drawables;
Painter painter;

const Frame& Collect() {
    const Vec2 size = Display::Size();
    // Must come before any drawing, because it may delete the font pages that glyphs of this frame
    // would point to.
    Font::Get().Tidy();
    const std::vector<Camera*>& cameras = Camera::Active();
    painter.Begin(static_cast<int>(size.x), static_cast<int>(size.y),
                  cameras.empty() ? 0xFF000000 : ToPaint(cameras.front()->background));
    for (const Camera* camera : cameras) {
        painter.BeginView(camera->WorldToPixels());
        for (Drawable* drawable : drawables) {
            if (!camera->Shows(drawable->layer)) continue;
            drawable->BeginGroup(painter);
            // A drawable that throws loses only the rest of its own image, and the others still
            // appear.
            try {
                drawable->Draw(painter);
            } catch (...) {
                LogCurrentException("drawing");
            }
        }
    }
    return painter.Finish();
}

}  // namespace

void Display::Open(std::unique_ptr<Screen> opened) {
    static bool drawn = false;
    // Registered only once, because a screen may be opened again after Close, and a second step
    // would draw each frame twice.
    if (!drawn) World::OnFrameStep(FrameStep::Draw, DrawFrame);
    drawn = true;
    screen = std::move(opened);
}

void Display::Close() { screen.reset(); }
Screen* Display::GetScreen() { return screen.get(); }

Vec2 Display::Size() {
    if (!screen) return {720, 1280};
    return {static_cast<float>(screen->Width()), static_cast<float>(screen->Height())};
}

void Display::DrawFrame() {
    if (screen && screen->Window()) screen->Show(Collect());
}

Pixels Display::Screenshot() { return SoftwareRenderer().Draw(Collect()); }

void Display::Add(Drawable& drawable) { drawables.push_back(&drawable); }
void Display::Remove(Drawable& drawable) {
    // Fills the hole with the last element instead of moving all later ones, which is possible
    // because the order of the list has no meaning.
    const auto found = std::ranges::find(drawables, &drawable);
    if (found == drawables.end()) return;
    *found = drawables.back();
    drawables.pop_back();
}

}  // namespace engine
