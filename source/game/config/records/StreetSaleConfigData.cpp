/*
 * Provides the JSON support for the StreetSaleConfigData record through RECORD_JSON.
 */
#include "game/config/records/StreetSaleConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::StreetSaleConfigData)
