#pragma once

#include "engine/core/Event.h"
#include "engine/core/ServiceInterface.h"

namespace brisklane {

// The help pages and the chat with customer support.
class PlayerSupport : public engine::ServiceInterface<PlayerSupport> {
public:
    virtual void ShowHelp() {}
    virtual int UnreadMessagesCount() { return 0; }
    engine::Event<int> OnUnreadMessageCountUpdated;
};

}  // namespace brisklane
