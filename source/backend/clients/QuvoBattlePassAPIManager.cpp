/*
 * Puts the purchase of a season pass into the outbox as JSON, after setting the session's hash of
 * the game data, which replaces any value from the caller.
 */
#include "backend/clients/QuvoBattlePassAPIManager.h"

#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace brisklane {

Task<bool> QuvoBattlePassAPIManager::UpdateBattlePass(BattlePassPostRequest postRequestData) {
    LogInfo("UpdateBattlePass {}", postRequestData.transactionId.value_or(""));
    postRequestData.gamedataHash = Session().gamedataHash;
    return Outbox::Instance().Enqueue(OutboxKind::SeasonPass, ToJson(postRequestData));
}

}  // namespace brisklane
