/*
 * Sets up the JSON conversion of `LanguagesData` that `BuiltInTexts` uses.
 */
#include "game/texts/LanguagesData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::LanguagesData)
