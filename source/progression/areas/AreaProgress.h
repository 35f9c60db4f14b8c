#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/LiveEvents.h"

namespace brisklane {

// A component of the first scene that connects the areas with the rest of the game. Loads their document, updates them
// when the profile is replaced, and tells lower layers which area is the current one.
class AreaProgress : public engine::SceneSingleton<AreaProgress>, public CurrentArea {
public:
    std::string Name() override;
    int Index() override;

private:
    void Initialize() override;
};
BOOST_DESCRIBE_STRUCT(AreaProgress, (engine::Component), ())

}  // namespace brisklane
