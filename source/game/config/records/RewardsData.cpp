#include "game/config/records/RewardsData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::RewardsData)
