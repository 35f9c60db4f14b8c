#include "social/teams/TeamServices.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "engine/scene/Describe.h"
#include "game/lives/LivesManager.h"
#include "meta_shell/MainUI.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/feed/ClanChestEventManager.h"
#include "social/teams/TeamDisplay.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(TeamServices);

namespace {

TeamManager& Manager() { return TeamManager::Instance(); }

void ReportMembership(const ClanInfo& team) {
    constexpr auto toPlatform = eAnalyticsEventReportingType::Firebase;
    const bool leads = team.OwnerId == BackendServiceManager::Instance().UserId();
    CustomAnalyticsEvent::SetUserProperty("team_name", team.ClanName, toPlatform);
    CustomAnalyticsEvent::SetUserProperty("member_type", leads ? "Leader" : "Member", toPlatform);
}

}  // namespace

void TeamServices::Initialize() {
    Team::Register();
    TeamNews::Register();
    if (const auto cloud = CloudProfileDataManager::Instance()) {
        cloud->LocalProgressDiscarded.Add(this, &TeamServices::Reset);
        cloud->ProfileReplaced.Add(this, &TeamServices::Reset);
    }
}

std::optional<std::string> TeamServices::GiftBoxEventId() { return TeamChest::Get().Id(); }

std::optional<TeamInfo> TeamServices::MyTeam() {
    if (!Manager().MyClan()) return {};
    return Describe(*Manager().MyClan());
}

void TeamServices::Visit() {
    if (MainUI::Instance()) MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
}

void TeamServices::ClaimLife(const LivesInvertoryItemInfo& gift, std::function<void(bool)> callback) {
    Manager().ClaimLife(gift.ID, DateTime{gift.ReceivedTime, DateTime::Zone::Utc}, std::move(callback));
}

void TeamServices::Reset() {
    Manager().Reset();
    ClanChestEventManager::Instance().Reset();
}

int TeamServices::NotificationCount() { return Manager().TeamNotificationCount(); }

void TeamServices::Fetch(std::function<void()> answered) {
    Manager().GetMyTeam([answered = std::move(answered)](bool found) {
        if (found && Manager().MyClan()) ReportMembership(*Manager().MyClan());
        Manager().GetTeamActivities(BackendServiceManager::Instance().UserId(), [answered](bool) { answered(); });
    });
}

}  // namespace brisklane
