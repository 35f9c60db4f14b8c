/*
 * Checks how baked files are written and how sources are validated when they are read.
 * `WriteIfChanged` creates the files in both tests, first from many threads at once and then one
 * by one as input for `ReadValidFile`.
 */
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
    // The indices end at 199, so file 200 was never written and must not count as baked.
    EXPECT_FALSE(IsBaked(file(count)));
}

TEST(BakedFiles, InvalidSourcesAreRefused) {
    const engine::TemporaryFolder folder;
    // Writes the text and reads it back. The ending of the name matters, since XML, JSON and SVG
    // are checked differently.
    const auto read = [&folder](const char* name, const std::string& text) {
        WriteIfChanged(folder.path / name, text);
        return ReadValidFile(folder.path / name);
    };
    EXPECT_EQ(read("fine.xml", "<a/>"), "<a/>");
    EXPECT_EQ(read("fine.json", "{}"), "{}");
    EXPECT_ANY_THROW(read("broken.xml", "<a><b></a>"));
    EXPECT_ANY_THROW(read("broken.json", "{,}"));

    // The root has the id `a`, so `#a` can be resolved and `#b` cannot.
    const auto draw = [&read](const std::string& attribute) { read("a.svg", "<svg id='a' " + attribute + "/>"); };
    // References into another file pass even though no `b.svg` exists here. A hash in a CSS
    // comment or in a data attribute is neither a colour nor a reference.
    for (const char* valid :
         {"fill='#fff'", "fill='#FFF8'", "fill='#ffffff'", "style='fill:url(\"#a\") #fff;stroke:red'", "fill='url(#a)'",
          "fill='url( #a )'", "style='fill:#f00!important'", "style='/* was #godl */fill:#f00'", "fill='url(b.svg#b)'",
          "href='#a'", "href='b.svg#b'", "data-name='Layer #1'"})
        EXPECT_NO_THROW(draw(valid)) << valid;
    EXPECT_NO_THROW(read("a.svg", "<svg><a href='#'/></svg>"));
    // Five digits make no colour, and neither does the letter g. An `xml:id` does not count as a
    // target for references.
    for (const char* invalid :
         {"fill='#fff00'", "style='stroke:#ggg;fill:red'", "fill='url(#b)'", "clip-path='url(#b)'",
          "style='fill:url(\"#b\")'", "xlink:href='#b'", "xml:id='b' fill='url(#b)'"})
        EXPECT_ANY_THROW(draw(invalid)) << invalid;
}
