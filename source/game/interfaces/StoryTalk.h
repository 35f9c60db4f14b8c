#pragma once

#include "engine/core/ServiceInterface.h"

namespace brisklane {

// The dialogues that tell the story.
class StoryTalk : public engine::ServiceInterface<StoryTalk> {
public:
    virtual bool IsRunning() { return false; }
};

}  // namespace brisklane
