/*
 * Decodes a short film and checks its length, the images it hands out as time moves forwards and
 * back, and that broken data is refused.
 */
#include <gtest/gtest.h>

#include "engine/core/Content.h"
#include "engine/core/Exception.h"
#include "engine/draw/Video.h"

namespace engine {
namespace {

TEST(Video, ReturnsTheImageForEachTime) {
    Video film(*Content::Read("videos/kites.ogv"));
    EXPECT_EQ(film.Length(), 8);
    // Copied, so that it can still be compared after later calls of At have moved the film on.
    const Pixels first = *film.At(0);
    EXPECT_EQ(first.width, 640);
    const std::uint32_t sky = first.Row(10)[320];
    EXPECT_NEAR(sky >> 16 & 255, 0x58, 8);
    EXPECT_NEAR(sky & 255, 0xe8, 8);
    EXPECT_FALSE(film.At(0.05));
    EXPECT_NE(film.At(2)->data, first.data);
    EXPECT_TRUE(film.At(100));
    EXPECT_EQ(film.At(0)->data, first.data);
}

TEST(Video, RejectsInvalidFiles) {
    const std::string whole = *Content::Read("videos/kites.ogv");
    for (const std::string& broken : {std::string(), std::string("OggS"), whole.substr(0, 100), whole.substr(5000)})
        EXPECT_THROW(Video{broken}, FormatException);
}

}  // namespace
}  // namespace engine
