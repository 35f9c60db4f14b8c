#pragma once

#include "engine/scene/Component.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

class ClanChatPanel;

class FeedRow : public Component {
public:
    virtual void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) = 0;
    // Called when the same entry has been reloaded.
    virtual void UpdatePanel(const ChatMessageInfo& /*entry*/) {}
};
BOOST_DESCRIBE_STRUCT(FeedRow, (Component), ())

}  // namespace brisklane
