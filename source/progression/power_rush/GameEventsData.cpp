/*
 * Makes the power rush configuration readable from JSON and defines the GAME_EVENTS_CONFIG
 * document that holds it.
 */
#include "progression/power_rush/GameEventsData.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::GameEventsData)
RECORD_JSON(brisklane::PowerRushSingleEvent)

namespace brisklane {

OwnDocument<GameEventsData> gameEventsData("GAME_EVENTS_CONFIG", engine::JsonRules::FieldNames);

}  // namespace brisklane
