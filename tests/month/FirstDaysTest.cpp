/*
 * Simulates the first days of a player who pays nothing and checks the pace of the game.
 */
#include <gtest/gtest.h>

#include "engine/data/TemporaryFolder.h"
#include "month/Player.h"

namespace {

using namespace month;

TEST(FirstDays, NonPayingPlayerFinishesTheFirstAreaOnDayTwoOrThree) {
    const engine::TemporaryFolder data;
    Player player(
        {},
        [&data](const std::string& now) {
            return std::make_unique<Game>(Game::Start{data.path, now});
        },
        1);
    const std::vector<Day>& days = player.ledger.Days();
    // Stops at the first finished area or after three days; the check for more than one day then
    // rules out day one.
    do {
        player.PlayDay();
        EXPECT_GT(days.back().won, 0);
        EXPECT_EQ(days.back().outOfLives, 0);
    } while (days.back().areas == 0 && days.size() < 3);
    EXPECT_GT(days.size(), 1);
    EXPECT_EQ(days.back().areas, 1);
    player.PlayDay();
    EXPECT_GT(days.back().supplies.spent, 0) << "the next area must open";
}

}  // namespace
