/*
 * Passes questions about the player's team on to TeamManager and returns the replies in the form
 * that the Team and TeamNews interfaces expect. It keeps no team data of its own, so an answer
 * reflects what TeamManager holds at that moment.
 */
#include "social/teams/TeamAnswers.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "engine/scene/Describe.h"
#include "game/lives/LivesManager.h"
#include "meta_shell/MainUI.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/teams/ClanLook.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(TeamAnswers);

namespace {
TeamManager& Manager() { return TeamManager::Instance(); }
}  // namespace

void TeamAnswers::Initialize() {
    Team::Register();
    TeamNews::Register();
    if (const auto cloud = CloudProfileDataManager::Instance()) {
        // After either event the loaded team may belong to the profile that was in use before, so
        // it is dropped.
        cloud->LocalProgressGivenUp.Add(this, &TeamAnswers::Reset);
        cloud->ProfileReplaced.Add(this, &TeamAnswers::Reset);
    }
}

std::optional<TeamInfo> TeamAnswers::MyTeam() {
    if (!Manager().MyClan()) return {};
    return Describe(*Manager().MyClan());
}

void TeamAnswers::Visit() {
    if (MainUI::Instance()) MainUI::Instance()->RiderctToScreen(eGameScreens::CLAN);
}

void TeamAnswers::ClaimLife(const LivesInvertoryItemInfo& gift, std::function<void(bool)> answer) {
    Manager().ClaimLife(gift.ID, DateTime{gift.ReceivedTime, DateTime::Zone::Utc}, std::move(answer));
}

void TeamAnswers::Reset() { Manager().Reset(); }

int TeamAnswers::NotificationCount() { return Manager().TeamNotificationCount(); }

void TeamAnswers::Fetch(std::function<void()> answered) {
    Manager().GetMyTeam([answered = std::move(answered)](bool) {
        // This has to wait for the team, because the owner's ID decides whether join requests are
        // fetched. Both results are ignored, so a failure also ends in a call to answered.
        Manager().GetTeamActivities(BackendServiceManager::Instance().UserId(), [answered](bool) { answered(); });
    });
}

}  // namespace brisklane
