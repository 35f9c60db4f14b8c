#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Singleton.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

// The four boards, kept until the player's score or team changes. Main thread.
class LeaderboardManager : public engine::Singleton<LeaderboardManager> {
public:
    // Posts the player's totals; all boards are then fetched anew.
    void PostScore();
    void InvalidateLoad();

    void GetTeamMembersLeaderboard(const std::string& teamId,
                                   std::function<void(std::vector<ClanMemberInfo>)> callback);
    void GetTeamScore(const std::string& teamId, std::function<void(int)> callback);
};

}  // namespace brisklane
