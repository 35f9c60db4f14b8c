/*
 * Defines the shared config object of the star tournament and its JSON conversion.
 */
#include "social/tournament/StarTournamentDataConfig.h"

#include "engine/core/Records.h"

RECORD_JSON(brisklane::StarTournamentDataConfig)

namespace brisklane {

OwnDocument<StarTournamentDataConfig> starTournamentConfig("STAR_TOURNAMENT_CONFIG");

}  // namespace brisklane
