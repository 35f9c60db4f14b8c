/*
 * Gives `GamedataManifest` its JSON conversion, which `Validated` needs for reading and reporting.
 */
#include "game_data/records/GamedataManifest.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::GamedataManifest)
