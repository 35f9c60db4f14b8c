#pragma once

#include "engine/scene/Component.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

class ClanChatPanel;

// An entry of the team's feed on the screen.
class FeedRow : public Component {
public:
    virtual void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) = 0;
    // The same entry, fetched anew.
    virtual void UpdatePanel(const ChatMessageInfo& /*entry*/) {}
};
BOOST_DESCRIBE_STRUCT(FeedRow, (Component), ())

}  // namespace brisklane
