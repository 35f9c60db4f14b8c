#pragma once

#include <string>
#include <vector>

#include "social/teams/ClanInfo.h"

namespace brisklane {

// The feed of the player's team: its entries in the order in which they came, and how many of them wait for the player.
class TeamFeed {
public:
    const std::vector<ChatMessageInfo>& Entries() const { return entries; }
    int Waiting() const { return waiting; }

    // The entries of the backend's answer, in place of those that were there.
    void Take(const UserTeamResponseData& answer);
    // What players ask of the team's owner; who is there already is not counted again.
    void Add(const std::vector<JoinRequestData>& requests);
    // The player's own request for lives, in place of the earlier one.
    void PutOwn(const std::optional<LivesRequestData>& request);
    void Remove(const std::string& messageId);
    void Clear();

    // None when there is no such entry.
    ChatMessageInfo* Find(const std::string& messageId);
    // The player has dealt with one of the entries that waited.
    void CountOneLess();

private:
    void TakeGift(const BattlePassRewardData& reward);

    std::vector<ChatMessageInfo> entries;
    int waiting = 0;
};

}  // namespace brisklane
