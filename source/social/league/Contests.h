#pragma once

#include <memory>

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

// A component of the first scene, next to the player's profile. Connects the star tournament and the league with the
// game: implements the interfaces of lower layers, sends waiting scores when the player returns to the game, and clears
// old data when the profile changes.
class Contests : public engine::SceneSingleton<Contests> {
public:
    Contests();
    ~Contests() override;
    void AppPaused(bool paused) override;

private:
    void Initialize() override;

    struct Services;
    std::unique_ptr<Services> services;
};
BOOST_DESCRIBE_STRUCT(Contests, (engine::Component), ())

}  // namespace brisklane
