#pragma once

#include "engine/core/ServiceInterface.h"

namespace brisklane {

// The talks that lead through the story.
class StoryTalk : public engine::ServiceInterface<StoryTalk> {
public:
    virtual bool IsRunning() { return false; }
};

}  // namespace brisklane
