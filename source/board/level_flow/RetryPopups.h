/*
 * Chooses the popup that offers another try: the league has one for all difficulties, so the mode
 * is checked first, and difficulties without their own popup get the plain one.
 */
#pragma once

#include "game/BoardKinds.h"
#include "game/GamePopups.h"
#include "game/MetaIngameDataBridge.h"

namespace brisklane {

inline eGamePopups RetryPopupFor(LevelDifficulty difficulty) {
    if (MetaIngameDataBridge.CurrentModeType == eGameMode::LEAGUE_PROGRESSION) return eGamePopups::LEVEL_RETRY_LEAGUE;
    return difficulty == LevelDifficulty::HARD       ? eGamePopups::LEVEL_RETRY_HARD
           : difficulty == LevelDifficulty::VERYHARD ? eGamePopups::LEVEL_RETRY_VERYHARD
                                                     : eGamePopups::LEVEL_RETRY;
}

}  // namespace brisklane
