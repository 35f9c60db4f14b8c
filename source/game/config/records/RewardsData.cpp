/*
 * Provides the JSON support for RewardsData and returns the loaded document by reference.
 */
#include "game/config/records/RewardsData.h"

#include "engine/core/Records.h"
#include "game/config/LoadedGameConfigurations.h"

RECORD_JSON(brisklane::RewardsData)

namespace brisklane {

const RewardsData& Rewards() { return *LoadedGameConfigurations::Instance().rewardConfig; }

}  // namespace brisklane
