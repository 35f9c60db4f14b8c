/*
 * Provides the JSON support for the HelpConfigData record through RECORD_JSON.
 */
#include "game/config/records/HelpConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::HelpConfigData)
