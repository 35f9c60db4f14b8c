#include "board/level_flow/LevelMovesConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::LevelMovesConfig)
