/*
 * Provides the JSON support for the home screen and level tutorial scripts.
 */
#include "game/config/records/TutorialScripts.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::FTUEScriptData)
RECORD_JSON(brisklane::APFTUEScriptData)
