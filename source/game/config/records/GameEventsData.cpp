/*
 * Provides the JSON support for the GameEventsData record through RECORD_JSON.
 */
#include "game/config/records/GameEventsData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::GameEventsData)
