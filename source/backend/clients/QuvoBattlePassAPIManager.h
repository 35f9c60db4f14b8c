#pragma once

#include <functional>

#include "backend/wire/CompetitionRecords.h"
#include "engine/core/Singleton.h"

namespace brisklane {

// Tells the backend that the player has bought the season pass, as often as it takes. It counts on the device whatever
// the answer is. The callback hears of the first try.
class QuvoBattlePassAPIManager : public engine::Singleton<QuvoBattlePassAPIManager> {
public:
    void UpdateBattlePass(BattlePassPostRequest postRequestData, std::function<void(bool)> callback);
};

}  // namespace brisklane
