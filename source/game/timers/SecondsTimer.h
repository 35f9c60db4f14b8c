#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// The one tick a second, in game time, for those who keep counters of their own.
class SecondsTimer : public SceneSingleton<SecondsTimer> {
public:
    // Makes the one timer, unless it exists.
    static void Init();

    Event<> SecondUpdate;

    void Start() override;

private:
    Routine Tick();
};
BOOST_DESCRIBE_STRUCT(SecondsTimer, (Component), ())

}  // namespace brisklane
