#include <ctime>

#include "engine/scene/Markup.h"
#include "engine/scene/SceneFile.h"
#include "tests/kit/WorldTest.h"

using namespace engine;

using MarkupTest = kit::WorldTest;

namespace {

std::string Repeat(std::string_view text, int count) {
    std::string all;
    for (; count > 0; --count) all += text;
    return all;
}

}  // namespace

TEST_F(MarkupTest, WhatIsNestedTooDeeplyIsRefused) {
    const auto nested = [](int depth) { return Repeat("<object>", depth) + Repeat("</object>", depth); };
    EXPECT_THROW(ParseMarkup(nested(100'000), "hostile"), MarkupError);
    BuildObject(ParseMarkup(nested(50), "deep")).Destroy();
}

TEST_F(MarkupTest, ALongListCostsNoMoreThanItsLength) {
    constexpr int count = 50'000;
    const std::clock_t start = std::clock();
    const Markup list = ParseMarkup(
        "<object template=\"common/close_button\">\n" + Repeat("<object name=\"a\"/>\n", count) + "</object>", "long");
    EXPECT_EQ(list.children.back().line, count + 1);
    EXPECT_GE(BuildObject(list).ChildCount(), std::size_t{count});
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 10);
}
