#include "social/tournament/StarTournamentDataConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::StarTournamentDataConfig)
