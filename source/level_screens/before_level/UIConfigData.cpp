#include "level_screens/before_level/UIConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::UIConfigData)
