#pragma once

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

// Tells the backend that the player has bought the season pass, and retries until it replies. On the device, the pass
// is valid in any case. Returns the result of the first attempt.
class QuvoBattlePassAPIManager : public engine::Singleton<QuvoBattlePassAPIManager> {
public:
    engine::Task<bool> UpdateBattlePass(BattlePassPostRequest postRequestData);
};

}  // namespace brisklane
