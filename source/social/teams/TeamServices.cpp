/*
 * Connects the `Team` and `TeamNews` interfaces to `TeamManager` and the team chest, so that
 * callers need neither of them. `Initialize` registers with both interfaces and subscribes `Reset`
 * to two events of the cloud profile, so the team and its chest are forgotten together. `Fetch` is
 * the one longer path: it loads the team, reports the membership and then loads the feed.
 */
#include "social/teams/TeamServices.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "engine/scene/Describe.h"
#include "game/lives/LivesManager.h"
#include "meta_shell/MainUI.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/feed/ClanChestEventManager.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(TeamServices);

namespace {

void ReportMembership(const ClanInfo& team) {
    constexpr auto toPlatform = eAnalyticsEventReportingType::Firebase;
    const bool leads = team.OwnerId == Account().UserId();
    CustomAnalyticsEvent::SetUserProperty("team_name", team.ClanName, toPlatform);
    CustomAnalyticsEvent::SetUserProperty("member_type", leads ? "Leader" : "Member", toPlatform);
}

}  // namespace

void TeamServices::Initialize() {
    Team::Register();
    TeamNews::Register();
    // Without a cloud profile manager, nothing is subscribed, and `Reset` runs only when somebody
    // calls it.
    if (const auto cloud = CloudProfileDataManager::Instance()) {
        cloud->LocalProgressDiscarded.Add(this, &TeamServices::Reset);
        cloud->ProfileReplaced.Add(this, &TeamServices::Reset);
    }
}

std::optional<std::string> TeamServices::GiftBoxEventId() { return TeamChest::Get().Id(); }

bool TeamServices::IsMember() { return Teams().IsMember(); }

void TeamServices::Visit() {
    if (MainUI::Instance()) MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
}

void TeamServices::ClaimLife(const LivesInvertoryItemInfo& gift, std::function<void(bool)> callback) {
    // `ReceivedTime` is read as UTC, not as local time.
    Teams().ClaimLife(gift.ID, DateTime{gift.ReceivedTime, DateTime::Zone::Utc}, std::move(callback));
}

void TeamServices::Reset() {
    Teams().Reset();
    TheTeamChest().Reset();
}

int TeamServices::NotificationCount() { return Teams().TeamNotificationCount(); }

Task<> TeamServices::Fetch() {
    const bool found = AWAIT(Teams().GetMyTeam());
    // True only means that the player has a team. `MyClan` can still be `nullptr`, so it is tested
    // before it is dereferenced.
    if (found && Teams().MyClan()) ReportMembership(*Teams().MyClan());
    // Runs without a team, too, because it doesn't depend on `found`.
    AWAIT(Teams().GetTeamActivities(Account().UserId()));
}

}  // namespace brisklane
