/*
 * Provides the JSON support for MiscellaneousData and gives the game access to the loaded
 * document.
 */
#include "game/config/records/MiscellaneousData.h"

#include "engine/core/Records.h"
#include "game/config/LoadedGameConfigurations.h"

RECORD_JSON(brisklane::MiscellaneousData)

namespace brisklane {

const MiscellaneousData& Miscellaneous() { return *LoadedGameConfigurations::Instance().miscellaneousConfigs; }

}  // namespace brisklane
