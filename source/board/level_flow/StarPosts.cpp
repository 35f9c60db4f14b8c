/*
 * Passes the stars to the tournament and the team chest in both modes; the mode decides between
 * league and leaderboard.
 */
#include "board/level_flow/StarPosts.h"

#include "game/interfaces/LiveEvents.h"

namespace brisklane {

void PostStars(int stars, bool inLeague) {
    StarTournament::Get().PostScore(stars);
    if (inLeague)
        League::Get().PostScore(stars);
    else
        Leaderboard::Get().PostScore();
    TeamChest::Get().PostScore(stars);
}

}  // namespace brisklane
