#pragma once

#include "engine/core/Event.h"
#include "engine/core/ServiceInterface.h"

namespace brisklane {

// Where players find answers, and the maker's people.
class PlayerSupport : public engine::ServiceInterface<PlayerSupport> {
public:
    virtual void ShowHelp() {}
    // What the maker's people have written and the player has not read yet.
    virtual int UnreadMessagesCount() { return 0; }
    engine::Event<int> OnUnreadMessageCountUpdated;
};

}  // namespace brisklane
