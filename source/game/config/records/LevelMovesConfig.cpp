/*
 * Provides the JSON support for the LevelMovesConfig record through RECORD_JSON.
 */
#include "game/config/records/LevelMovesConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::LevelMovesConfig)
