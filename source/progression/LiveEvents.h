#pragma once

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

// Stands beside the player's profile from the first scene on, and brings the season pass and the weekly quest what a
// won level gives them.
class LiveEvents : public engine::SceneSingleton<LiveEvents> {
    void Initialize() override;
    void CollectFromLevel();
};
BOOST_DESCRIBE_STRUCT(LiveEvents, (engine::Component), ())

}  // namespace brisklane
