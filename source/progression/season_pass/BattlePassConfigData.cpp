/*
 * Defines the season pass document and makes it and lists of its tiers convertible to JSON.
 */
#include "progression/season_pass/BattlePassConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::BattlePassConfigData)
RECORD_JSON(std::vector<brisklane::BattlePassTierData>)

namespace brisklane {

OwnDocument<BattlePassConfigData> corvanePassConfig("CORVANE_PASS_CONFIG");

}  // namespace brisklane
