/*
 * Feeds markup with errors to the parser and the object builder and checks the messages they give.
 * These must name the file, the line and, where possible, a likely correction. Further tests limit
 * the nesting depth and the time needed for long lists.
 */
#include <ctime>
#include <gmock/gmock.h>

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

TEST_F(MarkupTest, DeeplyNestedMarkupIsRejected) {
    const auto nested = [](int depth) { return Repeat("<object>", depth) + Repeat("</object>", depth); };
    // Nesting this deep could exhaust the stack of a recursive parser, so it must end in an error
    // that can be caught. A depth of 50 still has to work.
    EXPECT_THROW(ParseMarkup(nested(100'000), "hostile"), MarkupError);
    BuildObject(ParseMarkup(nested(50), "deep")).Destroy();
}

TEST_F(MarkupTest, ErrorsNameTheirPositionAndARemedy) {
    const auto messageFor = [this](const std::string& inside) {
        const std::size_t before = log.Warnings().size();
        try {
            BuildObject(ParseMarkup("<object name=\"A\" size=\"9 9\">\n" + inside + "\n</object>", "shop.xml"))
                .Destroy();
        } catch (const MarkupError& error) {
            return std::string(error.what());
        }
        return log.Warnings().size() == before ? "" : log.Warnings()[before];
    };
    // The button finds Stop on the ClipPlayer of its grandparent, so nothing is reported.
    EXPECT_EQ(messageFor(R"(<object><ClipPlayer/><object at="3 4"><Button press="Stop"/></object></object>)"), "");
    EXPECT_EQ(messageFor(R"(<object at="0"/>)"), "shop.xml:2: at: expected two numbers, such as \"0 -40\"");
    static int run = 0;  // a missing image is only logged once per process
    const std::string image = "ui/no_such" + std::to_string(run++);
    EXPECT_THAT(messageFor("<Image sprite=\"" + image + "\"/>"),
                testing::StartsWith("shop.xml:2: There is no image \"" + image + "\"; "));
    EXPECT_THAT(messageFor("<Image sprite='ui/goalslot'/>"), testing::EndsWith("did you mean ui/goal_slot?"));
    EXPECT_EQ(messageFor(R"(<ClipPlayer/><Button press="Stopp"/>)"),
              "shop.xml:2: press: no component here or above has the function \"Stopp\"; did you mean Stop?");
}

TEST_F(MarkupTest, UnclosedElementIsNamed) {
    // A ">" inside a quoted value and a tag inside a comment must not count as markup.
    const std::pair<const char*, const char*> cases[] = {
        {"<a>\n<b c='>'>\n<!-- <d> --><b/></a>", "shop.xml:2: <b> is not closed before the </a> in line 3"},
        {"<?xml?><a>\n</a ><b>\n</b>\n<b>", "shop.xml:4: <b> is never closed"},
        {"<a><b></c></a>", "shop.xml:1: <b> is not closed before the </c> in line 1"},
    };
    for (const auto& [text, expected] : cases) {
        try {
            ParseMarkup(text, "shop.xml");
            ADD_FAILURE() << text;
        } catch (const MarkupError& error) {
            EXPECT_STREQ(error.what(), expected);
        }
    }
}

TEST_F(MarkupTest, LongListsTakeLinearTime) {
    constexpr int count = 50'000;
    const std::clock_t start = std::clock();
    const Markup list = ParseMarkup(
        "<object template=\"common/close_button\">\n" + Repeat("<object name=\"a\"/>\n", count) + "</object>", "long");
    EXPECT_EQ(list.children.back().line, count + 1);
    EXPECT_GE(BuildObject(list).ChildCount(), std::size_t{count});
    // Measures processor time in whole seconds, so a busy machine hardly matters. The limit is
    // wide, but work that grows with the square of 50,000 should exceed it.
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 10);
}
