#include <gtest/gtest.h>
#include <unistd.h>

#include "month/Player.h"

namespace {

using namespace month;

// The game itself, beside these tests.
std::filesystem::path Program() { return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "brisklane"; }

TEST(FirstDays, WhoPaysNothingFinishesTheFirstAreaOnTheSecondOrThird) {
    const std::filesystem::path data =
        std::filesystem::temp_directory_path() / ("brisklane-first-days-" + std::to_string(getpid()));
    {  // the game still writes until its player is gone
        Player player(
            {},
            [&data](const std::string& now) {
                return std::make_unique<Game>(Game::Start{Program(), data, now});
            },
            1);
        const std::vector<Day>& days = player.ledger.Days();
        do {
            player.PlayDay();
            EXPECT_GT(days.back().won, 0);
            EXPECT_EQ(days.back().outOfLives, 0);
        } while (days.back().areas == 0 && days.size() < 3);
        EXPECT_GT(days.size(), 1);
        EXPECT_EQ(days.back().areas, 1);
    }
    std::filesystem::remove_all(data);
}

}  // namespace
