/*
 * Reads the team's chest and posts stars to it through callbacks instead of tasks: `Ask` hands
 * over a record, and `Tell` only whether the request succeeded.
 */
#include "backend/clients/QuvoTeamChestManager.h"

#include "backend/session/BackendCall.h"

namespace brisklane {

void QuvoTeamChestManager::GetTeamChest(std::function<void(std::optional<TeamChestData>)> callback) {
    Ask<TeamChestData>({"GetTeamChest", "GET", "/v1.0/teamchest"}, std::move(callback));
}

void QuvoTeamChestManager::PostStars(const TeamChestStarsRequestData& requestData, std::function<void(bool)> callback) {
    Tell({"PostTeamChestStars", "POST", "/v1.0/teamchest/stars", ToJson(requestData)}, std::move(callback));
}

}  // namespace brisklane
