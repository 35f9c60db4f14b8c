/*
 * Checks that the simulated player gives up with an exception instead of restarting forever.
 */
#include <gtest/gtest.h>

#include "month/Player.h"

namespace {

using namespace month;

TEST(MonthPlayer, GivesUpIfTheGameEndsAtEveryStart) {
    int starts = 0;
    const auto start = [&starts](const std::string& now) {
        // The first start returns a game that has ended; later ones fail right here.
        if (++starts > 1) throw GameEnded("the game ended again");
        auto game = std::make_unique<Game>(Game::Start{.now = now, .options = {"--no-such-option"}});
        game->HasCrashed();  // waits for its end
        return game;
    };
    Player player({}, start, 1);
    EXPECT_THROW(player.Visit(0), engine::Exception);
}

}  // namespace
