/*
 * Gives both records of the stored state their JSON conversion.
 */
#include "game_data/records/GamedataState.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::PinnedGamedata)
RECORD_JSON(brisklane::GamedataReference)
