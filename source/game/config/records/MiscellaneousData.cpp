#include "game/config/records/MiscellaneousData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::MiscellaneousData)
