/*
 * Provides the JSON support for the UIConfigData record through RECORD_JSON.
 */
#include "game/config/records/UIConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::UIConfigData)
