#include "social/league/LeagueConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::LeagueConfig)
