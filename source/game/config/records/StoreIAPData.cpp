/*
 * Provides the JSON support for the StoreIAPData record through RECORD_JSON.
 */
#include "game/config/records/StoreIAPData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::StoreIAPData)
