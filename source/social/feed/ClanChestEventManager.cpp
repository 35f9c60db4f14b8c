/*
 * Keeps the team's chests and sends the stars that the player wins for this week's. `Apply` takes
 * the server's list, with this week's chest last, and `Next` picks the one to show. Stars go
 * through up to three stages: `earlyStars` while no event is known to run, `waitingStars` for a
 * known week, then the outbox. Each move between the last two happens in a transaction, so that
 * stars are neither lost nor sent twice.
 */
#include "social/feed/ClanChestEventManager.h"

#include <algorithm>
#include <utility>

#include "analytics/reports/TeamAction.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Json.h"
#include "game/config/TeamsUnlocked.h"
#include "game/profile/CustomDataManager.h"
#include "game/timers/ServerTime.h"
#include "game/utilities/Utility.h"
#include "social/feed/TeamChestIcon.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

static constexpr std::chrono::days duration(7);

// The parameters are taken by value because the coroutine goes on after its caller has returned.
// Stars are reported only once the server has accepted them.
static Task<> ReportStars(Task<bool> posting, TeamInfo team, int stars) {
    const bool accepted = co_await posting;
    if (accepted) ReportTeamAction(team, "star_contribution", stars);
}

void ClanChestEventManager::GetCurrentClanChestEventDetail() {
    // Without a reply from the server, the event saved in the profile is used. It knows its week
    // and end but not its stars.
    if (!EventInfo) EventInfo = latest ? *latest : ClanChestEventInfo();
}

void ClanChestEventManager::ClanChestRewardCollected(ClanChestEventInfo& chest) {
    chest.SetRewardCollected();
    if (TeamChestIcon::Instance()) TeamChestIcon::Instance()->Show();
}

ClanChestEventInfo* ClanChestEventManager::Next() {
    const auto open = std::ranges::find_if(earlier, &ClanChestEventInfo::CanBeOpened);
    if (open != earlier.end()) return &*open;
    const auto failed = std::ranges::find_if(earlier, &ClanChestEventInfo::IsFailureNew);
    // A missed chest comes first only while this week's isn't full. With 120 of 120 stars this
    // week, last week's failure is passed over.
    if (failed != earlier.end() && !(EventInfo && EventInfo->IsTargetAchieved())) return &*failed;
    return EventInfo ? &*EventInfo : nullptr;
}

void ClanChestEventManager::Apply(const UserTeamResponseData& response) {
    Reset();
    const SaveTransaction change;
    if (response.chests.empty()) {  // an older server
        ClanChestEventInfo known;
        // Clearing the saved end time keeps an event from an earlier reply from being taken as
        // running. It is saved only if there was an end time to clear.
        if (std::exchange(known.EventEndDateTime, std::nullopt)) known.Save();
        return;
    }
    for (const TeamChestData& chest : response.chests) earlier.emplace_back(chest);
    latest = std::move(earlier.back());
    earlier.pop_back();
    latest->Save();
    EventInfo = latest;
    const TeamChestData& current = response.chests.back();

    // Must run before the week changes below, because the request takes its week from
    // `waitingStarsWeek`. Stars of another week that can't be sent now are dropped by the next
    // line.
    PostWaitingStars();  // also those for last week's chest
    if (waitingStarsWeek.Get() != current.id) waitingStars = 0;
    waitingStarsWeek = current.id;
    // The week starts seven days before its end: a chest that ends on the 15th takes early stars
    // from the 8th at the same hour. The end is converted to the device's clock first.
    waitingStars.Add(earlyStars.TakeFor(ToDevice(current.end).at - duration));
    PostWaitingStars();
    if (TeamChestIcon::Instance()) TeamChestIcon::Instance()->Show();

    // The reply may lack stars that are still on their way.
    const auto isPosting = [] { return !Outbox::Instance().Bodies(OutboxKind::TeamChestStars).empty(); };
    if (isPosting())
        Outbox::Instance().SendAll().WhenDone([isPosting] {
            // The team is loaded again only once the outbox has no stars left. If some remain, for
            // example without a connection, asking again would just repeat this round.
            if (!isPosting()) Teams().GetMyTeam();
        });
}

void ClanChestEventManager::Reset() {
    earlier.clear();
    latest.reset();
    EventInfo.reset();
}

std::optional<std::string> ClanChestEventManager::Id() {
    return EventInfo && EventInfo->IsEventRunning() ? std::optional(EventInfo->EventWeekId) : std::nullopt;
}

void ClanChestEventManager::PostScore(int stars) {
    if (!AreTeamsUnlocked()) return;
    const auto week = Id();
    if (!week) return earlyStars.Add(stars);
    // `Id` has returned a week, so `EventInfo` is set here. A full chest takes no more stars, but
    // a player without a team keeps them, since they may count for a team joined later.
    if (EventInfo->IsTargetAchieved() && Teams().MyClan()) return;
    const SaveTransaction won;
    waitingStars.Add(stars);
    PostWaitingStars();
}

void ClanChestEventManager::PostWaitingStars() {
    const ClanInfo* team = Teams().MyClan();
    // Copied before the saved counter is set to 0, since the request and the report both need the
    // amount.
    const int stars = waitingStars;
    if (stars == 0 || !team || !Utility::CheckInternet()) return;
    const SaveTransaction once;
    waitingStars = 0;
    const TeamChestStarsRequestData request{waitingStarsWeek, team->ClanId, stars};
    ReportStars(Outbox::Instance().Enqueue(OutboxKind::TeamChestStars, ToJson(request)), Describe(*team), stars);
}

}  // namespace brisklane
