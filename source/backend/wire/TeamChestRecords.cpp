/*
 * Sets up the JSON conversion of the team chest's records, with `DateTimeJson.h` for the member
 * `end`.
 */
#include "backend/wire/TeamChestRecords.h"

#include "backend/wire/DateTimeJson.h"

using namespace brisklane;

RECORD_JSON(TeamChestData)
RECORD_JSON(TeamChestStarsRequestData)
