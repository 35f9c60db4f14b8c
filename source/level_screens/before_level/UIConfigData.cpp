/*
 * Defines the UI_CONFIG_DATA document, where LevelEntryPopup looks up its layout.
 */
#include "level_screens/before_level/UIConfigData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::UIConfigData)

namespace brisklane {

OwnDocument<UIConfigData> uiConfigDataConfig("UI_CONFIG_DATA");

}  // namespace brisklane
