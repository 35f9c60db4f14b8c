#pragma once

#include "engine/core/Neighbour.h"

namespace brisklane {

// The talks that lead through the story.
class StoryTalk : public engine::Neighbour<StoryTalk> {
public:
    virtual bool IsRunning() { return false; }
};

}  // namespace brisklane
