#pragma once

#include "engine/scene/SceneObject.h"

namespace brisklane {

// Tells how long the power rush still runs, and opens its popup. It is seen only while one runs.
class PowerRushEventPanel : public engine::Component {
public:
    engine::WeakRef<engine::Label> timer;

    void Wake() override;
    void TimeUpdate();
    void OnPowerRushClick();
};
BOOST_DESCRIBE_STRUCT(PowerRushEventPanel, (engine::Component), (timer, OnPowerRushClick))

}  // namespace brisklane
