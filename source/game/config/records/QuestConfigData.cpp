/*
 * Provides the JSON support for the QuestConfigData record through RECORD_JSON.
 */
#include "game/config/records/QuestConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::QuestConfigData)
