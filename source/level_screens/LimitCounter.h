#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Counts on its label what is left of a level's moves or time, and warns when that is little.
class LimitCounter : public Component {
public:
    Color clr{0.44f, 0.26f, 0.13f, 1};
    Color clrHard{0.42f, 0.17f, 0.82f, 1};  // of the number in hard levels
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
