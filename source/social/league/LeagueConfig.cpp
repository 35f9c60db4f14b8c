/*
 * Defines the global league configuration, which belongs to the document LEAGUE_CONFIG.
 */
#include "social/league/LeagueConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::LeagueConfig)

namespace brisklane {

OwnDocument<LeagueConfig> leagueConfig("LEAGUE_CONFIG");

}  // namespace brisklane
