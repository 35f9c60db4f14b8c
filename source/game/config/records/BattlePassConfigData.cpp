/*
 * Applies RECORD_JSON to BattlePassConfigData, outside the namespace.
 */
#include "game/config/records/BattlePassConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::BattlePassConfigData)
