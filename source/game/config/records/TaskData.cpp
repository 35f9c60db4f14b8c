/*
 * Provides the JSON support for the TaskData record through RECORD_JSON.
 */
#include "game/config/records/TaskData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::TaskData)
