/*
 * Hands the stars of a won level to the running competitions. The tournament and the team chest
 * take stars from both modes, while the league and the leaderboard exclude each other. Stars that
 * cannot be sent to the chest are saved, and a later win sends them along if the saved event is
 * still the running one.
 */
#include "level_screens/level_complete/StarPosts.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "game/neighbours/LiveEvents.h"
#include "game/profile/Saved.h"
#include "game/utilities/Utility.h"

namespace brisklane {

namespace {

// Won while they could not be sent, and the event that they belong to.
Saved<int> OfflineStars() { return Saved<int>("StarsCollectedOffline"); }
Saved<std::string> OfflineEvent() { return Saved<std::string>("ClanChestEventID"); }

// Reports the same contribution twice: as a custom event for Firebase and as a team action event.
void ReportContribution(const TeamInfo& team, int stars) {
    const char* action = "star_contribution";
    CustomAnalyticsEvent::LogEvent("team_action",
                                   {{"tm_name", team.Name},
                                    {"tm_logo", team.Badge},
                                    {"tm_type", team.Type},
                                    {"tm_members", team.Members},
                                    {"action", action},
                                    {"value", stars}},
                                   eAnalyticsEventReportingType::Firebase);
    TeamActionParameters parameters;
    parameters.TmName = team.Name;
    parameters.TmLogo = team.Badge;
    parameters.TmType = team.Type;
    parameters.TmMembers = team.Members;
    parameters.Action = action;
    parameters.Value = stars;
    AnalyticsPostEventHelper::PostTeamActionEvent(parameters);
}

void FillTeamChest(int stars) {
    const auto chest = TeamChest::Get().Running();
    if (!chest) return;
    const std::optional<TeamInfo> team = Team::Get().MyTeam();
    // Without a known team or a connection, the stars are added to those already saved.
    if (!team || !Utility::CheckInternet()) return OfflineStars().Add(stars);
    if (chest->IsTargetAchieved) return;
    // With 5 saved stars and 3 new ones, 8 are sent if the saved event is this chest, and
    // otherwise 3.
    if (OfflineEvent().Get() == chest->Id) stars += OfflineStars();
    TeamChest::Get().SendStars(stars, [team = *team, stars] {
        // The saved stars are cleared only in the callback, so they are not lost before it runs.
        OfflineStars() = 0;
        ReportContribution(team, stars);
    });
}

}  // namespace

void PostStars(int stars, bool inLeague) {
    if (StarTournament::Get().Id()) StarTournament::Get().PostScore(stars);
    if (inLeague)
        League::Get().PostScore(stars);
    else
        Leaderboard::Get().PostScore();
    FillTeamChest(stars);
}

}  // namespace brisklane
