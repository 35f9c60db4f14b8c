/*
 * Checks that Helpers::Run does all parts before it returns, can be called from inside a part, and
 * hands an exception on to its caller.
 */
#include <atomic>
#include <gtest/gtest.h>
#include <numeric>
#include <stdexcept>
#include <vector>

#include "engine/core/Helpers.h"

using engine::Helpers;

TEST(Helpers, DoEachPartOnceRoundAfterRound) {
    for (std::size_t round = 0; round < 2000; ++round) {
        std::vector<int> done(round % 40);
        // Each part writes only its own element, so plain numbers suffice. The sizes go from 0 to
        // 39, which includes rounds without work.
        Helpers::Run(done.size(), [&](std::size_t index) { ++done[index]; });
        EXPECT_EQ(std::accumulate(done.begin(), done.end(), 0), static_cast<int>(done.size()));
    }
    std::atomic<int> inner = 0;
    Helpers::Run(4, [&](std::size_t) { Helpers::Run(3, [&](std::size_t) { ++inner; }); });
    EXPECT_EQ(inner, 12);

    const auto fails = [] {
        Helpers::Run(100, [](std::size_t index) {
            if (index == 50) throw std::runtime_error("one");
        });
    };
    EXPECT_THROW(fails(), std::runtime_error);
    Helpers::Run(1, [&](std::size_t) { ++inner; });
    EXPECT_EQ(inner, 13);
}
