#pragma once

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

// A component of the first scene, next to the player's profile. Adds what the player has collected in a completed level
// to the season pass and the weekly quest.
class LiveEvents : public engine::SceneSingleton<LiveEvents> {
    void Initialize() override;
    void CollectFromLevel();
};
BOOST_DESCRIBE_STRUCT(LiveEvents, (engine::Component), ())

}  // namespace brisklane
