#pragma once

#include "engine/core/ServiceInterface.h"

namespace brisklane {

// The dialogues that tell the story.
class StoryDialogue : public engine::ServiceInterface<StoryDialogue> {
public:
    virtual bool IsRunning() { return false; }
};

}  // namespace brisklane
