#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"
#include "meta_shell/MainUI.h"

namespace brisklane {

// Moves the scenery behind the home screens a little when the player switches tabs.
class CamMoveController : public Component {
public:
    void FixedUpdate() override;
    void LateUpdate() override;

private:
    Vec2 cameraPosition;
};
BOOST_DESCRIBE_STRUCT(CamMoveController, (Component), ())

DESCRIBE_COMPONENT(CamMoveController);

constexpr float step = 0.352f;         // fraction of the remaining distance
constexpr float stopDistance = 0.25f;  // smaller distances end the movement

void CamMoveController::FixedUpdate() {
    if (!MainUI::Instance()) return;
    const float target = MainUI::Instance()->CamXValue();
    cameraPosition = Object().Position();
    cameraPosition.x =
        std::abs(target - cameraPosition.x) < stopDistance ? target : std::lerp(cameraPosition.x, target, step);
}

void CamMoveController::LateUpdate() {
    if (Object().Position() != cameraPosition) Object().SetPosition(cameraPosition);
}

}  // namespace brisklane
