#pragma once

#include <memory>

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

// Stands beside the player's profile from the first scene on, and connects the star tournament and the league with the
// game: answers what the lower rooms ask, and hears when the player returns or the profile changes.
class Contests : public engine::SceneSingleton<Contests> {
public:
    Contests();
    ~Contests() override;
    void AppPaused(bool paused) override;

private:
    void Initialize() override;

    struct Answers;
    std::unique_ptr<Answers> answers;
};
BOOST_DESCRIBE_STRUCT(Contests, (engine::Component), ())

}  // namespace brisklane
