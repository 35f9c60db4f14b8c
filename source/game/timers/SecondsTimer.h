#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// Raises an event every second of game time, for code that counts time itself.
class SecondsTimer : public SceneSingleton<SecondsTimer> {
public:
    static void Init();

    Event<> SecondUpdate;

    void Start() override;

private:
    Routine Tick();
};
BOOST_DESCRIBE_STRUCT(SecondsTimer, (Component), ())

}  // namespace brisklane
