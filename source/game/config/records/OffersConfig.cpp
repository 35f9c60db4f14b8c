/*
 * Provides the JSON support for the OffersConfig record through RECORD_JSON.
 */
#include "game/config/records/OffersConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::OffersConfig)
