#include "backend/clients/QuvoBattlePassAPIManager.h"

#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace brisklane {

void QuvoBattlePassAPIManager::UpdateBattlePass(BattlePassPostRequest postRequestData,
                                                std::function<void(bool)> callback) {
    LogInfo("UpdateBattlePass {}", postRequestData.transactionId.value_or(""));
    postRequestData.gamedataHash = Session().gamedataHash;
    Outbox::Instance().Enqueue(OutboxKind::SeasonPass, ToJson(postRequestData), std::move(callback));
}

}  // namespace brisklane
