#include "social/feed/ClanChestEventManager.h"

#include "backend/clients/QuvoTeamChestManager.h"
#include "game/profile/Saved.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/teams/TeamManager.h"

namespace brisklane {

void ClanChestEventManager::GetCurrentClanChestEventDetail(std::function<void()> callback) {
    const auto answer = [this, callback = std::move(callback)](const std::optional<TeamChestData>& chest) {
        if (chest)
            EventInfo = ClanChestEventInfo::From(*chest);
        else if (!EventInfo)
            EventInfo = ClanChestEventInfo();
        if (callback) callback();
    };
    if (!BackendServiceManager::Instance().IsInternetReachable()) return answer(std::nullopt);
    QuvoTeamChestManager::Instance().GetTeamChest(answer);
}

void ClanChestEventManager::UpdateClanChestStars(const std::string& teamId, int stars, std::function<void()> callback) {
    if (!EventInfo) return;
    const std::string event = EventInfo->EventWeekId;
    const auto answered = [this, event, teamId, stars, callback = std::move(callback)](bool counted) {
        const ClanInfo* team = TeamManager::Instance().MyClan();
        const bool isOurs = team && team->ClanId == teamId;
        if (!counted) {
            if (isOurs) Saved<int>("StarsCollectedOffline") = stars;
            return;
        }
        if (isOurs && EventInfo && EventInfo->EventWeekId == event) EventInfo->CurrentStars += stars;
        if (callback) callback();
    };
    QuvoTeamChestManager::Instance().PostStars({event, teamId, stars}, answered);
}

void ClanChestEventManager::ClanChestRewardCollected() {
    if (EventInfo) EventInfo->SetRewardCollected();
}

std::optional<TeamChest::Event> ClanChestEventManager::Running() {
    if (!EventInfo || !EventInfo->IsEventRunning()) return {};
    return Event{EventInfo->EventWeekId, EventInfo->IsTargetAchieved()};
}

void ClanChestEventManager::SendStars(int stars, std::function<void()> counted) {
    if (const ClanInfo* team = TeamManager::Instance().MyClan())
        UpdateClanChestStars(team->ClanId, stars, std::move(counted));
}

}  // namespace brisklane
