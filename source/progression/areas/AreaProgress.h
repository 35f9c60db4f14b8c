#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/interfaces/LiveEvents.h"

namespace brisklane {

// Ties the areas to the rest of the game, from its first scene on: hands them their document and every other profile
// that is taken over, and answers who asks for the current area.
class AreaProgress : public engine::SceneSingleton<AreaProgress>, public CurrentArea {
public:
    std::string Name() override;
    int Index() override;

private:
    void Initialize() override;
};
BOOST_DESCRIBE_STRUCT(AreaProgress, (engine::Component), ())

}  // namespace brisklane
