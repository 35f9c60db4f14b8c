/*
 * Checks that WorkerPool::ParallelFor finishes its whole range before it returns, allows loops
 * inside jobs and passes on a job's exception.
 */
#include <atomic>
#include <gtest/gtest.h>
#include <numeric>
#include <stdexcept>
#include <vector>

#include "engine/core/WorkerPool.h"

using engine::WorkerPool;

TEST(WorkerPool, RunsEachJobExactlyOnce) {
    for (std::size_t round = 0; round < 2000; ++round) {
        std::vector<int> done(round % 40);
        WorkerPool::ParallelFor(done.size(), [&](std::size_t index) { ++done[index]; });
        EXPECT_EQ(std::accumulate(done.begin(), done.end(), 0), static_cast<int>(done.size()));
    }
    // Jobs of different inner loops share this counter, so it is atomic: 4 outer jobs with 3 inner
    // ones each give 12.
    std::atomic<int> inner = 0;
    WorkerPool::ParallelFor(4, [&](std::size_t) { WorkerPool::ParallelFor(3, [&](std::size_t) { ++inner; }); });
    EXPECT_EQ(inner, 12);

    const auto fails = [] {
        WorkerPool::ParallelFor(100, [](std::size_t index) {
            if (index == 50) throw std::runtime_error("one");
        });
    };
    EXPECT_THROW(fails(), std::runtime_error);
    // One more job shows that the pool still works after a failed loop.
    WorkerPool::ParallelFor(1, [&](std::size_t) { ++inner; });
    EXPECT_EQ(inner, 13);
}
