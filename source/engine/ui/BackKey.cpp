/*
 * Gives a press of the back key to the frontmost canvas that has a BackKey. An empty press still
 * claims the key, so canvases behind get nothing.
 */
#include "engine/ui/BackKey.h"

#include "engine/device/Input.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Describe.h"

namespace engine {

DESCRIBE_COMPONENT(BackKey);

void BackKey::Read() {
    if (!Input::KeyPressed(Key::Back)) return;
    for (const Canvas* canvas : Canvas::FrontToBack()) {
        const auto* key = canvas->Object().Get<BackKey>();
        if (!key) continue;
        if (Input::ClaimBackPressed() && !key->press.IsEmpty()) key->press.Call(canvas->Object());
        return;
    }
}

}  // namespace engine
