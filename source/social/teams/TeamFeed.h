#pragma once

#include <string>
#include <vector>

#include "social/teams/ClanInfo.h"

namespace brisklane {

// The feed of the player's team, and the number of entries that wait for the player. The entries aren't sorted by time.
class TeamFeed {
public:
    const std::vector<ChatMessageInfo>& Entries() const { return entries; }
    int WaitingCount() const { return waiting; }

    void Apply(const UserTeamResponseData& response);
    // Adds requests to join the team, except those that are already listed.
    void Add(const std::vector<JoinRequestData>& requests);
    // Replaces the player's own request for lives.
    void ReplaceOwnRequest(const std::optional<LivesRequestData>& request);
    void Remove(const std::string& messageId);
    void Clear();

    ChatMessageInfo* Find(const std::string& messageId);
    // Call this when the player has dealt with a waiting entry.
    void DecrementWaiting();

private:
    void AddGift(const BattlePassRewardData& reward);

    std::vector<ChatMessageInfo> entries;
    int waiting = 0;
};

}  // namespace brisklane
