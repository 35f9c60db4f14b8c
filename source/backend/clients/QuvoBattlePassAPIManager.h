#pragma once

#include <functional>

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// Tells the backend that the player has bought the season pass, and retries until it replies. On the device, the pass
// is valid in any case. The callback receives the result of the first attempt.
class QuvoBattlePassAPIManager : public engine::Singleton<QuvoBattlePassAPIManager> {
public:
    void UpdateBattlePass(BattlePassPostRequest postRequestData, std::function<void(bool)> callback);
};

}  // namespace brisklane
