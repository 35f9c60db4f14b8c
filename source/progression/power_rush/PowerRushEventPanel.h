#pragma once

#include "engine/scene/SceneObject.h"

namespace brisklane {

// Shows how long the power rush lasts, and opens its popup. Visible only while an event is running.
class PowerRushEventPanel : public engine::Component {
public:
    engine::WeakRef<engine::Label> timer;

    void Wake() override;
    void TimeUpdate();
    void OnPowerRushClick();
};
BOOST_DESCRIBE_STRUCT(PowerRushEventPanel, (engine::Component), (timer, OnPowerRushClick))

}  // namespace brisklane
