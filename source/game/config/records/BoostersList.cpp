/*
 * Applies RECORD_JSON to the list, outside the namespace.
 */
#include "game/config/records/BoostersList.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::BoostersList)
