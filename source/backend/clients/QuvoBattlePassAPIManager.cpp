#include "backend/clients/QuvoBattlePassAPIManager.h"

#include "backend/clients/AnswerLog.h"
#include "backend/session/BackendCall.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Log.h"

namespace brisklane {

void QuvoBattlePassAPIManager::UpdateBattlePass(BattlePassPostRequest postRequestData,
                                                std::function<void(bool)> callback) {
    LogInfo("UpdateBattlePass {}", postRequestData.transactionId.value_or(""));
    postRequestData.gamedataHash = QuvoBackendService::Instance().gamedataHash;
    const AnswerLog log{.Name = "UpdateBattlePass", .OnlyOK = true, .RefusalWithReason = true};
    Tell({.Name = log.Name,
          .Method = "POST",
          .Path = "/v1.0/battlepass",
          .Body = ToJson(postRequestData),
          .Answered = log,
          .OnlyOK = true},
         std::move(callback));
}

}  // namespace brisklane
