#include <gtest/gtest.h>

#include "bake/Output.h"
#include "engine/core/WorkerPool.h"
#include "engine/data/TemporaryFolder.h"

TEST(BakedFiles, CanBeWrittenBySeveralThreads) {
    const engine::TemporaryFolder folder;
    const auto file = [&folder](std::size_t index) { return folder.path / std::to_string(index); };
    constexpr std::size_t count = 200;
    engine::WorkerPool::ParallelFor(count, [&](std::size_t index) { WriteIfChanged(file(index), "baked"); });
    for (std::size_t index = 0; index < count; ++index) EXPECT_TRUE(IsBaked(file(index))) << index;
    EXPECT_FALSE(IsBaked(file(count)));
}
