#pragma once

#include <boost/describe/class.hpp>
#include <memory>

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

// Stands beside the player's profile from the first scene on, and connects the season pass and the weekly quest with
// the levels: takes what a won level brings, and answers what the lower rooms ask.
class LiveEvents : public engine::SceneSingleton<LiveEvents> {
public:
    LiveEvents();
    ~LiveEvents() override;

private:
    void Initialize() override;
    void CollectFromLevel();

    struct Answers;
    std::unique_ptr<Answers> answers;
};
BOOST_DESCRIBE_STRUCT(LiveEvents, (engine::Component), ())

}  // namespace brisklane
