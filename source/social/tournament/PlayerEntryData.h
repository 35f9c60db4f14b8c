#pragma once

#include <algorithm>
#include <boost/describe/class.hpp>
#include <string>
#include <vector>

namespace brisklane {

// A row of a contest's standings.
struct PlayerEntryData {
    int Rank = 0;  // from 1
    std::string PlayerId;
    std::string PlayerName;
    int LastLevel = 0;  // never set
    int StarCount = 0;
    int EntryNumber = 0;       // never set
    std::string BattlePassId;  // the season whose premium pass the player has
};
BOOST_DESCRIBE_STRUCT(PlayerEntryData, (),
                      (Rank, PlayerId, PlayerName, LastLevel, StarCount, EntryNumber, BattlePassId))

// Sorts by stars, highest first. Players with equal stars stay in the backend's order.
template <class Member>
std::vector<PlayerEntryData> RankPlayers(std::vector<Member> members) {
    std::ranges::stable_sort(members, std::ranges::greater(), &Member::stars);
    std::vector<PlayerEntryData> players;
    for (const Member& member : members)
        players.push_back({.Rank = static_cast<int>(players.size()) + 1,
                           .PlayerId = member.uid,
                           .PlayerName = member.name,
                           .StarCount = member.stars,
                           .BattlePassId = member.seasonPass.value_or("")});
    return players;
}

// Returns 0 if the player isn't in the list.
inline int RankOf(const std::string& playerId, const std::vector<PlayerEntryData>& players) {
    const auto found = std::ranges::find(players, playerId, &PlayerEntryData::PlayerId);
    return found == players.end() ? 0 : found->Rank;
}

}  // namespace brisklane
