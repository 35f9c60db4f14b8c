#pragma once

#include <boost/describe/class.hpp>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// The one tick a second, in game time, for those who keep counters of their own.
class SecondsTimer : public Component {
public:
    static Ref<SecondsTimer> Instance;
    // Makes the one timer, unless it exists.
    static void Init();

    Event<> SecondUpdate;

    void Wake() override;
    void Start() override;
    void Destroyed() override;

private:
    Routine Tick();
};
BOOST_DESCRIBE_STRUCT(SecondsTimer, (Component), ())

}  // namespace brisklane
