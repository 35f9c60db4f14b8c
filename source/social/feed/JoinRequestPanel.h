/*
 * Declares the row that keeps one applicant's ID and the time of the request, so that both buttons
 * answer for the entry last passed to FillDetail.
 */
#pragma once

#include "social/feed/FeedRow.h"

namespace brisklane {

class PlayerName;

// Asks the team's owner whether a player may join.
class JoinRequestPanel : public FeedRow {
public:
    void FillDetail(const ChatMessageInfo& entry, ClanChatPanel& feed) override;
    void YesBtnDelegate();
    void NoBtnDelegate();

    Ref<PlayerName> playerName;

private:
    void Answer(bool accept, std::function<void(bool)> answered = {});

    Ref<ClanChatPanel> chatPanel;
    std::string applicant;
    Moment requestedAt;
};
BOOST_DESCRIBE_STRUCT(JoinRequestPanel, (FeedRow), (playerName, YesBtnDelegate, NoBtnDelegate))

}  // namespace brisklane
