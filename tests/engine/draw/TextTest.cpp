/*
 * Checks the layout and drawing of texts. Most tests set words with a style and a space to fit
 * into, then compare line counts, sizes, carets or links with widths measured from the same font,
 * so few numbers depend on the font itself. The others draw the text over a plain background and
 * look at single pixels.
 */
#include <gtest/gtest.h>

#include "engine/draw/Font.h"
#include "engine/draw/SoftwareRenderer.h"
#include "engine/draw/Text.h"
#include "tests/kit/WorldTest.h"

namespace engine {
namespace {

using TextTest = kit::WorldTest;

constexpr TextStyle plain{.size = 40};

// The empty space sets no limit, so the text keeps its full width and is not wrapped.
Vec2 Measure(std::string_view words, const TextStyle& style) {
    Text text;
    text.Set(words, style, {});
    return text.Size();
}

// Draws a text into the middle of an image. Draws it twice, because moving texts are less sharp.
Pixels Draw(Text& text, int width, int height, const TextColors& colors, std::uint32_t background = 0,
            float alpha = 1) {
    Painter painter;
    for (int frame = 0; frame < 2; ++frame) {
        painter.Begin(width, height, background);
        painter.BeginView({1, 0, 0, -1, 0, float(height)});
        text.Draw(painter, {{}, {float(width), float(height)}}, {}, colors, alpha);
    }
    return SoftwareRenderer().Draw(painter.Finish());
}

TEST_F(TextTest, WrapsAtSpacesAndBreaksLongWords) {
    const float width = Measure("one two", plain).x;
    Text text;
    const auto lines = [&](const char* words, float space) {
        text.Set(words, plain, {space, 500});
        return text.LineCount();
    };
    EXPECT_EQ(lines("one two", width + 1), 1);
    EXPECT_EQ(lines("one two", width - 1), 2);
    // Even a single letter is too wide here, so each of the six gets its own line. The space
    // between the words doesn't get one.
    EXPECT_EQ(lines("one two", 1), 6);
    // The break at the end opens a third, empty line.
    EXPECT_EQ(lines("one\ntwo<br>", width + 1), 3);
    EXPECT_EQ(lines("one two one two", width + 1), 2);
    // An empty text still has one line, which gives it a height.
    EXPECT_EQ(lines("", width), 1);
    EXPECT_LE(text.Size().x, width + 1);
}

TEST_F(TextTest, FrenchPunctuationStaysWithItsWord) {
    const TextStyle left{.size = 40, .align = TextAlign::Left};  // centred lines would be balanced
    // The second string is the first line that would result if a line could break before the
    // closing mark or after the opening one.
    const struct { const char *words, *wrongLine; } cases[] = {{"one two !", "one two"}, {"one « i »", "one «"}};
    for (const auto& [words, wrongLine] : cases) {
        const float width = Measure(wrongLine, left).x;
        Text text;
        // There is room for the wrong line. The word before the mark has to move down together
        // with it, which makes the text narrower than that line.
        text.Set(words, left, {width + 1, 500});
        EXPECT_EQ(text.LineCount(), 2) << words;
        EXPECT_LT(text.Size().x, width) << words;
    }
}

TEST_F(TextTest, BalancesCentredLines) {
    const float width = Measure("one two one two", plain).x;
    Text text;
    TextStyle style = plain;
    // Four words fit into a line. Filling the lines one by one would leave a single word in the
    // second, so the break is moved forward and both lines become narrower than the limit.
    text.Set("one two one two one", style, {width + 1, 500});
    EXPECT_EQ(text.LineCount(), 2);
    EXPECT_LT(text.Size().x, width - 1);
    style.align = TextAlign::Left;
    text.Set("one two one two one", style, {width + 1, 500});
    // With left alignment the first line is filled up and has exactly the width of four words.
    EXPECT_FLOAT_EQ(text.Size().x, width);
}

TEST_F(TextTest, ShrinksUntilItFitsButNotBelowItsSmallestSize) {
    Text text;
    TextStyle style{.size = 90, .smallest = 10};
    text.Set("Continue", style, {400, 120});
    EXPECT_GT(text.Size().x, 200);
    text.Set("Continue", style, {200, 120});
    EXPECT_LE(text.Size().x, 200.1f);
    EXPECT_EQ(text.LineCount(), 1);
    text.Set("Continue", style, {10, 5});
    // Nothing fits into 10 x 5, so the text stays at its smallest size of 10 and grows beyond the
    // space, one line height per line.
    EXPECT_FLOAT_EQ(text.Size().y, text.LineCount() * Measure("C", {.size = 10}).y);
}

TEST_F(TextTest, ShortensNamesThatDontFit) {
    Text text;
    const TextStyle style{.size = 40, .smallest = 20, .wrap = false, .rich = false};
    for (const char* name : {"Maximiliana Theodora von Hohenberg", "אבגדהוזחטיכלמנסעפצקרשתאבגדהוזחטי"}) {
        text.Set(name, style, {200, 50});
        EXPECT_LE(text.Size().x, 200) << name;
        // The shortened name should still use most of the space. The second name runs from right
        // to left.
        EXPECT_GT(text.Size().x, 170) << name;
        // Given enough room, the same text shows the whole name again.
        text.Set(name, style, {900, 50});
        EXPECT_GT(text.LetterCount(), 30) << name;
    }
}

TEST_F(TextTest, ReadsTagsAndKeepsOtherBrackets) {
    Text text;
    const auto letters = [&text](const char* written) {
        text.Set(written, plain, {2000, 100});
        return text.LetterCount();
    };
    EXPECT_EQ(letters("<color='#DDDDDD'><i>Unknown</i></color>"), 7);
    EXPECT_EQ(letters("1 < 2 > 0"), 9);
    EXPECT_EQ(letters("<3"), 2);
    // Closing tags without an opening one are dropped.
    EXPECT_EQ(letters("</i></color>a"), 1);
    // The two bytes of é are one letter. The last two bytes are not valid UTF-8, and each counts
    // as a letter, which makes 5 + 2.
    EXPECT_EQ(letters("caf\xC3\xA9 \xFF\xE2"), 7);
    // A missing picture still takes the place of one letter, before the space and the 5.
    EXPECT_EQ(letters("<sprite=missing/icon> 5"), 3);
    const float small = Measure("<size=20>ab</size>", plain).x;
    EXPECT_NEAR(small * 2, Measure("ab", plain).x, 0.5f);
    for (const float size : {40.0f, 80.0f}) text.Set("<size=20>ab</size>", {.size = size}, {});
    EXPECT_NEAR(text.Size().x, small, 0.5f) << "only letters outside the tag change their size";
}

TEST_F(TextTest, NamesInOtherScriptsHaveTheRightLettersAndDirection) {
    // In a font without these letters, all of them look like the same box.
    for (const auto& [wide, narrow] : {std::pair("Ш", "Г"), std::pair("Ω", "ι"), std::pair("ש", "ו")})
        EXPECT_GT(Measure(wide, plain).x, Measure(narrow, plain).x * 1.2f) << wide << narrow;
    // Between the letters are a zero width joiner and a variation selector.
    EXPECT_NEAR(Measure("a\u200D\uFE0Fb", plain).x, Measure("ab", plain).x, 1) << "joiners must be invisible";

    Text text;
    text.Set("a <link=1>שלום</link> <link=2>עולם</link> b", plain, {600, 100});
    const auto at = [&text](float x) {
        // The rectangle is centred on the origin, so a positive x is in the right half. Without a
        // link there, the id is empty.
        return text.LinkAt({{-300, -50}, {600, 100}}, {x, 0}).value_or(Text::Link()).id;
    };
    EXPECT_EQ(at(20), "1") << "the first word is on the right";
    EXPECT_EQ(at(-20), "2");
    EXPECT_LT(Measure("ععع", plain).x, 3 * Measure("ع", plain).x - 3) << "the letters are not joined";
}

// `places` are the carets before each letter and behind the last one, as fractions of the text's width. Those below 0
// are not checked.
TEST_F(TextTest, CaretFollowsTheDirectionOfTheLetters) {
    struct Case {
        const char* words;
        std::vector<float> places;
    };
    // Digits run from left to right even within Hebrew, so the caret before "21" is at the left
    // end, 0. After "HH " the Hebrew word begins at its right, so the caret there is at 1. An
    // empty text has its caret in the centre.
    for (const Case& one : {Case{"HHH", {0, 1 / 3.f, 2 / 3.f, 1}}, Case{"ששש", {1, 2 / 3.f, 1 / 3.f, 0}},
                            Case{"שש שש", {1, -1, -1, -1, -1, 0}}, Case{"שש 21", {1, -1, -1, 0, -1, -1}},
                            Case{"HH שש", {0, -1, -1, 1, -1, -1}}, Case{"", {0.5f}}}) {
        Text text;
        text.Set(one.words, plain, {600, 100});
        const float width = text.Size().x;
        for (std::size_t i = 0; i < one.places.size(); ++i)
            if (one.places[i] >= 0)
                EXPECT_NEAR(text.CaretAt({{}, {600, 100}}, i), 300 + (one.places[i] - 0.5f) * width, 1)
                    << one.words << i;
    }
}

TEST_F(TextTest, FindsTheLinkAtAPoint) {
    Text text;
    text.Set("<link=terms>Terms</link> and <link=privacy>Privacy</link>", plain, {600, 100});
    const Rect rect{{-300, -50}, {600, 100}};
    const float half = text.Size().x / 2;
    // Stops the test if there is no link, as the next line uses the result.
    ASSERT_TRUE(text.LinkAt(rect, {-half + 10, 0}));
    EXPECT_EQ(text.LinkAt(rect, {-half + 10, 0})->id, "terms");
    EXPECT_EQ(text.LinkAt(rect, {half - 10, 0})->index, 1);
    // This point is inside the rectangle but above the letters, and the next one is to the left of
    // them. Neither belongs to a link.
    EXPECT_FALSE(text.LinkAt(rect, {-half + 10, 45}));
    EXPECT_FALSE(text.LinkAt(rect, {-295, 0}));
}

// The position of the drawn text must agree with its measured size, whatever its outline.
TEST_F(TextTest, AlignsToTheChosenSide) {
    const auto leftmost = [](TextAlign align, float outline) {
        Text text;
        TextStyle style = plain;
        style.align = align;
        text.Set("HHH", style, {400, 100});
        int left = 400;
        const Pixels image = Draw(text, 400, 100, {.fill = {1, 1, 1, 1}, .outline = outline});
        // Finds the first column with a pixel that is more than half opaque. Without one, the
        // result is 400.
        for (int y = 0; y < 100; ++y)
            for (int x = 0; x < left; ++x)
                if (image.Row(y)[x] >> 24 > 127) left = x;
        return float(left);
    };
    const float width = Measure("HHH", plain).x;
    // The letter H begins about 3 pixels after the start of the text. An outline of 4 pixels moves
    // the visible edge to 3 - 4 = -1, while the measured width stays the same.
    EXPECT_NEAR(leftmost(TextAlign::Left, 0), 3, 2);
    EXPECT_NEAR(leftmost(TextAlign::Center, 0), 200 - width / 2 + 3, 2);
    EXPECT_NEAR(leftmost(TextAlign::Right, 0), 400 - width + 3, 2);
    EXPECT_NEAR(leftmost(TextAlign::Center, 4), 200 - width / 2 - 1, 2);
}

// An outline behind a half-faded letter would darken it.
TEST_F(TextTest, FadesTogetherWithItsOutline) {
    Text text;
    text.Set("I", plain, {100, 100});
    // The alpha of one half comes once from the colour and once from the whole text, and both must
    // look the same.
    for (const auto& [color, alpha] : {std::pair(0.5f, 1.0f), std::pair(1.0f, 0.5f)}) {
        const Pixels image = Draw(text, 100, 100, {.fill = {1, 1, 1, color}, .outline = 6}, 0xFFFFFFFF, alpha);
        std::uint32_t lightest = 0, darkest = 255;  // the letter itself, across its middle
        for (int x = 47; x < 53; ++x) lightest = std::max(lightest, image.Row(50)[x] & 255);
        for (int x = 0; x < 100; ++x) darkest = std::min(darkest, image.Row(50)[x] & 255);
        // White at half strength over white stays white, unless the dark outline shows through the
        // letter. The outline itself darkens the background to about 128.
        EXPECT_GT(lightest, 250u);
        EXPECT_NEAR(darkest, 128, 6);
    }
}

TEST_F(TextTest, DrawsWordsInTheirOwnColour) {
    Text text;
    text.Set("<color=#00C000>I</color>", plain, {100, 100});
    // The tag replaces the white fill.
    EXPECT_EQ(Draw(text, 100, 100, {.fill = {1, 1, 1, 1}}).Row(50)[50], 0xFF00C000);
}

TEST_F(TextTest, StaysVisibleAfterTheFontHasDeletedItsGlyphs) {
    Text text;
    text.Set("I", plain, {100, 100});
    const auto middle = [&text] { return Draw(text, 100, 100, {.fill = {1, 1, 1, 1}}).Row(50)[50]; };
    EXPECT_EQ(middle(), 0xFFFFFFFF);
    const int edition = Font::Get().Edition();
    // Forty large letters take up more room than the font keeps, so Tidy has to delete glyphs. The
    // new edition tells the text to fetch its glyphs again.
    for (int size = 600; size < 640; ++size) {
        Font::Get().Draw(U'W', size, {});
        Font::Get().Tidy();
    }
    EXPECT_NE(Font::Get().Edition(), edition);
    EXPECT_EQ(middle(), 0xFFFFFFFF);
}

}  // namespace
}  // namespace engine
