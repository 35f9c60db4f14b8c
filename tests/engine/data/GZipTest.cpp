#include <gtest/gtest.h>

#include "engine/core/Exception.h"
#include "engine/data/GZip.h"

using namespace engine;

TEST(GZip, CompressedTextsAreCompleteStreams) {
    for (const std::string& text : {std::string(), std::string("abc"), std::string(200'000, 'x')}) {
        const std::string compressed = GZip::CompressBytes(text);
        EXPECT_EQ(compressed.substr(0, 4), std::string("\x1f\x8b\x08\0", 4));
        EXPECT_EQ(compressed.substr(8, 2), std::string("\0\xff", 2));
        EXPECT_EQ(GZip::DecompressBytes(compressed, text.size()), text);
        if (!text.empty()) EXPECT_EQ(GZip::DecompressBytes(compressed, text.size() - 1), std::nullopt);
        EXPECT_THROW(GZip::DecompressBytes(compressed.substr(0, compressed.size() - 1), 1 << 20), FormatException);
    }
}
