#include "board/level_flow/StarPosts.h"

#include "analytics/reports/TeamAction.h"
#include "game/interfaces/LiveEvents.h"
#include "game/profile/Saved.h"
#include "game/utilities/Utility.h"

namespace brisklane {

namespace {

// Stars that were won while they couldn't be sent, and the event for which they count. The game never sets this event,
// so they only count if the profile already contains it.
Saved<int> OfflineStars() { return Saved<int>("StarsCollectedOffline"); }
Saved<std::string> OfflineEvent() { return Saved<std::string>("ClanChestEventID"); }

void FillTeamChest(int stars) {
    const auto chest = TeamChest::Get().Running();
    if (!chest) return;
    const std::optional<TeamInfo> team = Team::Get().MyTeam();
    if (!team || !Utility::CheckInternet()) return OfflineStars().Add(stars);
    if (chest->IsTargetAchieved) return;
    if (OfflineEvent().Get() == chest->Id) stars += OfflineStars();
    TeamChest::Get().SendStars(stars, [team = *team, stars] {
        OfflineStars() = 0;
        ReportTeamAction(team, "star_contribution", stars);
    });
}

}  // namespace

void PostStars(int stars, bool inLeague) {
    StarTournament::Get().PostScore(stars);
    if (inLeague)
        League::Get().PostScore(stars);
    else
        Leaderboard::Get().PostScore();
    FillTeamChest(stars);
}

}  // namespace brisklane
