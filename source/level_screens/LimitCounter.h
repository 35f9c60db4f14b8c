#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Shows the moves or the time left in a level, and warns when they run low.
class LimitCounter : public Component {
public:
    Color clr{0.44f, 0.26f, 0.13f, 1};
    Color clrHard{0.42f, 0.17f, 0.82f, 1};
    Color clrLowLimit{0.85f, 0, 0, 1};

    void Enabled() override;
    void Update() override;

private:
    void Warn(bool timed);

    WeakRef<Label> txt;
    bool alert = false;
    double lastTime = 0;  // when the time-out sound was last played
};
BOOST_DESCRIBE_STRUCT(LimitCounter, (Component), (clr, clrHard, clrLowLimit))

}  // namespace brisklane
