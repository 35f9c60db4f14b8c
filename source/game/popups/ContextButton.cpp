#include "game/popups/ContextButton.h"

#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(ContextButton);

void ContextButton::Show(Vec2 position, std::function<void()> action) {
    Object().SetWorldPosition(position);
    Object().SetActive(true);
    const Camera* camera = Camera::Main();
    const bool isAbove = position.y > (camera ? camera->Object().WorldPosition().y : 0);
    topNodePanel->SetActive(isAbove);
    bottomNodePanel->SetActive(!isAbove);
    callback = std::move(action);
}

// The tap that opened the bubble doesn't close it, because it ended in the frame before the first update.
void ContextButton::Update() {
    if (Input::PointerReleased()) Close();
}

void ContextButton::BtnDelegate() {
    if (callback) callback();
    Close();
}

void ContextButton::Close() { Object().SetActive(false); }

}  // namespace brisklane
