/*
 * Provides the JSON support for the two records LeagueConfig and StarTournamentDataConfig.
 */
#include "game/config/records/LeagueConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::LeagueConfig)
RECORD_JSON(brisklane::StarTournamentDataConfig)
