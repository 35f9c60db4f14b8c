/*
 * Sets up the shared configuration document that can replace the move limits of levels.
 */
#include "board/level_flow/LevelMovesConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::LevelMovesConfig)

namespace brisklane {

OwnDocument<LevelMovesConfig> levelMovesConfig("LEVEL_MOVES_CONFIG", engine::JsonRules::FieldNames);

}  // namespace brisklane
