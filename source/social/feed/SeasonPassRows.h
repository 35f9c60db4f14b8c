#pragma once

#include "social/feed/FeedRow.h"

namespace engine {
class Button;
class Image;
}  // namespace engine

namespace brisklane {

class PlayerName;

// A member has bought the season's premium pass; leads to the pass.
class BattlePassActivePanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    void PremiumTicketDelegate();

    Ref<Image> ticket;
    Ref<PlayerName> playerName;
};
BOOST_DESCRIBE_STRUCT(BattlePassActivePanel, (FeedRow), (ticket, playerName, PremiumTicketDelegate))

// The gift that each of the others gets for it, once.
class BattlePassRewardPanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    void ClaimBtnDelegate();

    Ref<PlayerName> playerName;
    Ref<Button> claimBtn;

private:
    std::string giftId;
};
BOOST_DESCRIBE_STRUCT(BattlePassRewardPanel, (FeedRow), (playerName, claimBtn, ClaimBtnDelegate))

}  // namespace brisklane
