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

TEST(BakedFiles, SourcesThatTheGameCannotParseAreRefused) {
    const engine::TemporaryFolder folder;
    const auto read = [&folder](const char* name, const char* text) {
        WriteIfChanged(folder.path / name, text);
        return ReadValidFile(folder.path / name);
    };
    EXPECT_EQ(read("fine.xml", "<a/>"), "<a/>");
    EXPECT_EQ(read("fine.json", "{}"), "{}");
    EXPECT_ANY_THROW(read("broken.xml", "<a><b></a>"));
    EXPECT_ANY_THROW(read("broken.json", "{,}"));
}
