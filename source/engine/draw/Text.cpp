/*
 * Lays out a string, optionally with tags, and draws it as quads. Set parses the string into
 * `source` and `runs`, then Shape breaks it into `letters` and `lines`, and Arrange measures them.
 * One Set may shape several times to try font sizes, widths or shorter texts. The results describe
 * the latest trial, so each search ends with one more layout at the chosen value. Draw keeps its
 * quads until the wanted look changes or the text starts or stops turning or scaling. Set must
 * come before CaretAt, which needs a line.
 */
#include "engine/draw/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fribidi/fribidi.h>
#include <system_error>

#include "engine/draw/Font.h"

namespace engine {

namespace {

constexpr float slant = 0.2f;

// Decodes one character from UTF-8 and moves on to the next. Invalid bytes become a question mark.
char32_t NextLetter(std::string_view text, std::size_t& at) {
    // Bytes past the end read as 0, which is no continuation byte, so a sequence cut off by the
    // end becomes a question mark.
    const auto byte = [&text](std::size_t i) { return i < text.size() ? static_cast<std::uint8_t>(text[i]) : 0; };
    const std::uint8_t first = byte(at++);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    // Keeps the payload bits of the first byte. For E2 82 AC, `more` is 2 and the mask 0x0F, which
    // gives 2, then 0x82, then 0x20AC.
    char32_t letter = first & (0x3F >> more);
    for (int i = 0; i < more; ++i, ++at) {
        // `at` stays on the offending byte, which is then read as the start of the next character.
        if ((byte(at) & 0xC0) != 0x80) return U'?';
        letter = letter << 6 | (byte(at) & 0x3F);
    }
    // A continuation byte without a first byte also ends up here, with `more` being 0.
    return more == 0 ? U'?' : letter;
}

std::optional<Paint> ReadColor(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
    std::uint32_t value = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    // All digits must be used up, so "#12G456" is refused although it starts with valid ones.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    // Without an alpha value the colour is opaque: FF8000 becomes FF8000FF.
    if (text.size() == 7) value = value << 8 | 0xFF;
    return Premultiplied(value >> 24, value >> 16 & 255, value >> 8 & 255, value & 255);
}

// French puts a space before these characters, and none of them may begin a line.
bool CannotStartLine(char32_t letter) {
    return std::u32string_view(U"!?:;%»").find(letter) != std::u32string_view::npos;
}

// Digits, spaces and punctuation are neither left-to-right nor right-to-left here, so they don't
// keep a Hebrew text from starting on the right.
bool IsLtrLetter(char32_t letter) { return fribidi_get_bidi_type(letter) == FRIBIDI_TYPE_LTR; }
bool IsRtlLetter(char32_t letter) { return FRIBIDI_IS_RTL(fribidi_get_bidi_type(letter)); }

// Mirrors right-to-left text. Numbers and left-to-right words in it are mirrored back. The level of a letter says how
// often it is mirrored.
template <class Letters, class Line>
void MirrorRightToLeft(Letters& letters, const Line& line) {
    std::size_t end = line.last;  // spaces at the end are not mirrored
    while (end > line.first && letters[end - 1].code == U' ') --end;
    bool isDone = false;
    // Each pass mirrors the runs of at least this level, so a number of level 2 is mirrored twice
    // and reads forwards again. The first level that no letter reaches ends the loop.
    for (int level = 1; !isDone; ++level) {
        isDone = true;
        for (std::size_t first = line.first; first < end; ++first) {
            if (letters[first].level < level) continue;
            isDone = false;
            std::size_t behind = first;
            while (behind < line.last && letters[behind].level >= level) ++behind;
            // Spaces at the end of the line move with their run but don't count towards its
            // extent, so they land to the left of it.
            const auto& last = letters[std::min(behind, end) - 1];
            // The sum of the left and right ends. For letters at 0, 10 and 25 with widths 10, 15
            // and 5 it is 30, and they move to 20, 5 and 0. After an earlier pass the first letter
            // may be the rightmost, hence min and max.
            const float ends = std::min(letters[first].x, last.x) +
                               std::max(letters[first].x + letters[first].width, last.x + last.width);
            // The letter at `behind` is of a lower level or on the next line, so the outer loop
            // may step over it.
            for (; first < behind; ++first) letters[first].x = ends - letters[first].x - letters[first].width;
        }
    }
}

// In pixels. Larger letters are enlarged from this size.
constexpr int largestGlyph = 400;
// In pixels. Larger letters look even on whole pixels.
constexpr int largestBetweenPixels = 48;

// Returns the value between `good` and `bad` that is farthest from `good`, but still passes the test.
template <typename Test>
float FarthestGood(float good, float bad, float precision, const Test& isGood) {
    // `good` is never tested itself, so it is the result if no trial passes. The search works in
    // both directions, as `bad` may be smaller or larger.
    while (std::abs(bad - good) > precision) {
        const float middle = (good + bad) / 2;
        (isGood(middle) ? good : bad) = middle;
    }
    // The last trial may have failed, so a caller whose test changes the layout must repeat it
    // with this value.
    return good;
}

}  // namespace

void Text::Set(std::string_view newText, const TextStyle& newStyle, Vec2 newSpace) {
    // The size also matters, because tags such as <size=40> are read in proportion to it.
    const bool sameText = shaped && text == newText && style.rich == newStyle.rich && style.size == newStyle.size;
    // `shaped` is part of `sameText`, so the first call gets past this even with an empty text and
    // default style.
    if (sameText && style == newStyle && space == newSpace) return;
    text = newText;
    style = newStyle;
    space = newSpace;
    // A new alignment or space alone reuses `source` and `runs`.
    if (!sameText) Parse();
    shaped = true;

    const auto fits = [this](float fontSize) {
        Shape(fontSize);
        // A broken word counts as not fitting even if its pieces do, so that the text shrinks
        // before words are split.
        return !hasBrokenWord && size.x <= space.x + 0.01f && size.y <= space.y + 0.01f;
    };
    // The first trial uses the full size and its layout stays if it fits or shrinking is off. With
    // sizes 20 and 40 the search tries 30, then 35 or 25, and so on.
    if (!fits(style.size) && style.smallest > 0)
        Shape(FarthestGood(std::min(style.smallest, style.size), style.size, 0.5f, fits));

    // Text from players may be too long even in the smallest size. In that case, shorten it.
    if (!style.wrap && !style.rich && style.smallest > 0 && size.x > space.x + 0.01f) {
        const std::vector<Letter> whole = source;
        // The cast drops the fraction, so a trial of 7.5 keeps 7 letters before the ellipsis. The
        // ellipsis is a copy of the first letter to get a valid run and level.
        const auto isShort = [&](float count) {
            source.assign(whole.begin(), whole.begin() + std::ptrdiff_t(count));
            source.push_back(whole.front());
            source.back().code = U'…';
            Shape(fontSize);
            return size.x <= space.x;
        };
        isShort(FarthestGood(0, static_cast<float>(whole.size()), 1, isShort));
        // Only `letters` stay shortened. A later call with the same text but more space doesn't
        // parse again and needs the whole `source`.
        source = whole;
    }

    // Make centred lines about equally long, so that the last line isn't a single word.
    const std::size_t count = lines.size();
    if (style.align == TextAlign::Center && style.wrap && space.x > 0 && count > 1 && !hasBrokenWord) {
        // Narrows the space for a trial. A width is good as long as it needs no additional line
        // and breaks no word.
        const auto keepsLines = [this, count](float width) {
            space.x = width;
            Shape(fontSize);
            return lines.size() == count && !hasBrokenWord;
        };
        keepsLines(FarthestGood(newSpace.x, size.x / 2, fontSize / 4, keepsLines));
        // The next call compares `space` with its argument, so the narrowed width must not stay
        // here, or each call would lay out the text again.
        space = newSpace;
    }
    // Draw never keeps a look whose alpha is 0 or less, so this one matches nothing and the next
    // Draw rebuilds the quads.
    look.alpha = -1;
}

void Text::Parse() {
    // Run 0 is the plain format, so there is a run for letters before the first tag.
    runs.assign(1, {});
    links.clear();
    source.clear();
    std::vector<int> open;  // for each open tag the run before it
    for (std::size_t at = 0; at < text.size();) {
        if (style.rich && text[at] == '<') {
            const auto end = text.find('>', at);
            // A "<" without ">" or with an unknown tag falls through and is kept as an ordinary
            // letter.
            if (end != text.npos && ParseTag(std::string_view(text).substr(at + 1, end - at - 1), open)) {
                at = end + 1;
                continue;
            }
        }
        const char32_t letter = NextLetter(text, at);
        // Dropping the carriage return makes "\r\n" a single line break.
        if (letter != U'\r') source.push_back({letter, static_cast<int>(runs.size()) - 1});
    }
    FindDirections();
}

// Finds the direction of each letter, and joins Arabic letters. A text starts on the right only if it contains no
// left-to-right letters. So an Arabic name alone starts on the right, but not an English sentence that contains it.
void Text::FindDirections() {
    isRightToLeft = false;
    // Without right-to-left letters, all levels stay 0 and nothing is mirrored later.
    if (std::ranges::none_of(source, IsRtlLetter, &Letter::code)) return;
    const std::size_t count = source.size();
    std::vector<FriBidiChar> written(count), seen(count);
    std::vector<FriBidiStrIndex> places(count);
    std::vector<FriBidiLevel> levels(count);
    std::ranges::transform(source, written.begin(), &Letter::code);
    isRightToLeft = std::ranges::none_of(source, IsLtrLetter, &Letter::code);
    FriBidiParType direction = isRightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
    // Returns the letters in visual order, and in `places` the visual position of each original
    // letter. If it fails, the letters keep their codes and level 0.
    if (!fribidi_log2vis(written.data(), FriBidiStrIndex(count), &direction, seen.data(), places.data(), nullptr,
                         levels.data()))
        return;
    for (std::size_t i = 0; i < count; ++i) {
        // Takes over the joined form but leaves the letter in reading order, because Shape must
        // break lines in that order. MirrorRightToLeft reorders each line afterwards.
        source[i].code = seen[static_cast<std::size_t>(places[i])];
        source[i].level = levels[i];
    }
}

// Returns false if this is not a known tag. It then stays in the text.
bool Text::ParseTag(std::string_view tag, std::vector<int>& open) {
    if (tag == "br") {
        source.push_back({U'\n', static_cast<int>(runs.size()) - 1});
        return true;
    }
    if (tag.starts_with('/')) {
        const std::string_view name = tag.substr(1);
        if (name != "color" && name != "size" && name != "i" && name != "b" && name != "link") return false;
        // A closing tag with nothing to close is swallowed.
        if (open.empty()) return true;
        // Ends the latest open tag, whatever the name. After "<i>" has added run 1, "</i>" adds
        // run 2 as a copy of run 0.
        runs.push_back(runs[static_cast<std::size_t>(open.back())]);
        open.pop_back();
        return true;
    }
    const auto equals = tag.find('=');
    const std::string_view name = tag.substr(0, equals);
    std::string_view value = equals == tag.npos ? std::string_view() : tag.substr(equals + 1);
    if (value.size() >= 2 && (value.front() == '"' || value.front() == '\'') && value.back() == value.front())
        value = value.substr(1, value.size() - 2);

    // Starts from the current format, so nested tags add up.
    Run run = runs.back();
    if (name == "sprite" && !value.empty()) {
        run.sprite = Sprite(value);
        // An image gets a run of its own with one placeholder letter. The former format follows in
        // another run, so no closing tag is needed.
        const Run after = runs.back();
        runs.push_back(run);
        source.push_back({U'\uFFFC', static_cast<int>(runs.size()) - 1});
        runs.push_back(after);
        return true;
    }
    if (name == "i") {
        run.slanted = true;
    } else if (name == "color") {
        // An unreadable colour keeps the current one, but the tag still counts as open and expects
        // its closing tag.
        if (const auto paint = ReadColor(value)) run.paint = paint;
    } else if (name == "size") {
        float size = 0;
        std::from_chars(value.data(), value.data() + value.size(), size);
        // Relative to the style, so the run shrinks along with the text: <size=40> in a style of
        // size 20 is a scale of 2. It replaces the scale of an enclosing tag.
        if (size > 0) run.scale = size / style.size;
    } else if (name == "link") {
        run.link = static_cast<int>(links.size());
        links.emplace_back(value);
    } else if (name != "b") {
        return false;
    }
    // Must be noted before the new run is added, as the closing tag returns to this index.
    open.push_back(static_cast<int>(runs.size()) - 1);
    runs.push_back(run);
    return true;
}

void Text::Shape(float newSize) {
    Font& font = Font::Get();
    fontSize = newSize;
    hasBrokenWord = false;
    letters.clear();
    // Even an empty text has one line.
    lines.assign(1, {});
    float x = 0;
    char32_t before = 0;
    std::size_t wordStart = 0;
    const auto newLine = [&](std::size_t firstOfNext) {
        lines.back().last = firstOfNext;
        lines.push_back({firstOfNext, firstOfNext});
        wordStart = firstOfNext;
        // No kerning across a line break.
        before = 0;
        x = 0;
    };
    for (Letter letter : source) {
        if (letter.code == U'\n') {
            newLine(letters.size());
            continue;
        }
        // French also puts a space after "«", which may not end a line.
        const bool isAfterOpeningQuote = letters.size() > 1 && letters[letters.size() - 2].code == U'«';
        // A word starts after a space, except where a break is forbidden. In "Oui ?" the question
        // mark doesn't start a word, so both move to the next line together.
        if (before == U' ' && !isAfterOpeningQuote && !CannotStartLine(letter.code)) wordStart = letters.size();
        const Run& run = runs[static_cast<std::size_t>(letter.run)];
        const float scale = fontSize * run.scale;
        if (run.sprite) {
            const Vec2 spriteSize = run.sprite.Size();
            // An image is as high as the font size and keeps its proportions: 100 by 50 units at
            // size 40 are 80 wide.
            letter.width = spriteSize.y > 0 ? scale * spriteSize.x / spriteSize.y : 0;
        } else {
            letter.width = font.Advance(letter.code) * scale;
            x += font.Kerning(before, letter.code) * scale;
        }
        const bool blank = letter.code == U' ';
        // Spaces may stick out and never cause a break. A line takes at least one letter, however
        // narrow the space is.
        if (style.wrap && space.x > 0 && !blank && x + letter.width > space.x + 0.01f &&
            letters.size() > lines.back().first) {
            // Move the word to the next line. If it already has a line to itself, break the word.
            const std::size_t moved = wordStart > lines.back().first ? wordStart : letters.size();
            hasBrokenWord = hasBrokenWord || wordStart <= lines.back().first;
            newLine(moved);
            // Shifts the moved letters to the left end. If they were at 120 and 135 and are 15
            // wide, they are now at 0 and 15, and the next letter goes to 30.
            const float start = moved < letters.size() ? letters[moved].x : 0;
            for (std::size_t i = moved; i < letters.size(); ++i) {
                letters[i].x -= start;
                x = letters[i].x + letters[i].width;
            }
        }
        letter.x = x;
        x += letter.width;
        letters.push_back(letter);
        // After an image there is neither kerning nor the start of a word.
        before = run.sprite ? 0 : letter.code;
    }
    lines.back().last = letters.size();
    Arrange();
}

void Text::Arrange() {
    size = {};
    for (std::size_t i = 0; i < lines.size(); ++i) {
        Line& line = lines[i];
        // An empty line is as high as plain text. Others depend on their largest run, which may be
        // smaller than that.
        float scale = line.first == line.last ? 1.0f : 0.0f;
        for (std::size_t k = line.first; k < line.last; ++k) {
            letters[k].line = static_cast<int>(i);
            scale = std::max(scale, runs[static_cast<std::size_t>(letters[k].run)].scale);
            // Spaces at the end don't count, so they don't push a centred line to the left.
            if (letters[k].code != U' ') line.width = letters[k].x + letters[k].width;
        }
        // Must follow the measuring above, which relies on the last letter being the rightmost.
        MirrorRightToLeft(letters, line);
        // The last line has no extra spacing below it: two lines of 50 with a spacing of 1.2 are
        // 110 high.
        line.height = Font::Get().LineHeight() * fontSize * scale * (i + 1 < lines.size() ? style.lineSpacing : 1);
        size = {std::max(size.x, line.width), size.y + line.height};
    }
}

// Returns the left end of the baseline, with y pointing up.
Vec2 Text::LineStart(const Rect& rect, std::size_t index) const {
    // The enumerators 0, 1 and 2 become the shares 0, 0.5 and 1 of the free space before the text.
    const auto part = [](auto place) { return static_cast<float>(place) / 2; };
    const Font& font = Font::Get();
    Vec2 start{rect.position.x + (rect.size.x - lines[index].width) * part(style.align),
               rect.Top() - (rect.size.y - size.y) * part(style.anchor)};
    for (std::size_t i = 0; i < index; ++i) start.y -= lines[i].height;
    // Centre the letters vertically in their line, whatever its height.
    const float plainHeight = font.LineHeight() * fontSize;
    start.y -= font.Ascent() * fontSize + (lines[index].height - plainHeight) / 2;
    return start;
}

float Text::CaretAt(const Rect& rect, std::size_t index) const {
    const float start = LineStart(rect, lines.size() - 1).x;
    if (letters.empty()) return start;
    const bool isBehind = index >= letters.size();
    const Letter& letter = isBehind ? letters.back() : letters[index];
    const bool startsRight = letter.level % 2 == 1;
    // The caret before a right-to-left letter is at its right edge, and behind it at its left
    // edge. For a letter at 10 with width 8 that is 18 and 10, and the reverse for left-to-right.
    return start + letter.x + (isBehind != startsRight ? letter.width : 0);
}

std::optional<Text::Link> Text::LinkAt(const Rect& rect, Vec2 point) const {
    for (const Letter& letter : letters) {
        const int link = runs[static_cast<std::size_t>(letter.run)].link;
        if (link < 0) continue;
        const Vec2 start = LineStart(rect, static_cast<std::size_t>(letter.line));
        // At font size 40 the box reaches from 12 below the baseline to 40 above it, whatever the
        // scale of the run.
        const Rect box{{start.x + letter.x, start.y - fontSize * 0.3f}, {letter.width, fontSize * 1.3f}};
        if (box.Contains(point)) return Link{links[static_cast<std::size_t>(link)], link};
    }
    return std::nullopt;
}

void Text::Draw(Painter& painter, const Rect& rect, const Affine& toWorld, const TextColors& colors, float alpha,
                int visible) {
    Look wanted{rect, painter.View() * toWorld, colors, alpha * colors.fill.a, visible, Font::Get().Edition()};
    if (letters.empty() || wanted.alpha <= 0 || fontSize <= 0) return;
    wanted.colors.fill.a = 1;  // now in `alpha`, which also fades the outline, shadow and images
    // While the text grows or turns, scale its letters from a few sizes. Once it stops, draw them sharply.
    const Affine& old = look.toScreen;
    const Affine& now = wanted.toScreen;
    // The offset is not compared, so text that merely moves stays sharp.
    const bool settled = old.a == now.a && old.b == now.b && old.c == now.c && old.d == now.d;
    // When the text stops, its look equals the last one but was built unsettled, so it needs one
    // more build.
    if (!(wanted == look) || settled != lookSettled) {
        Build(wanted, settled);
        look = wanted;
        lookSettled = settled;
    }
    for (const Quad& quad : quads) painter.Add(quad);
}

void Text::Build(const Look& wanted, bool settled) {
    quads.clear();
    const TextColors& colors = wanted.colors;
    // The layers are added from back to front. The shadow is as thick as the outlined text that
    // casts it.
    if (colors.shadow != Vec2())
        AddQuads(wanted, settled, ToPaint(colors.shadowColor), colors.outline, colors.shadow, false);
    if (colors.outline > 0) AddQuads(wanted, settled, ToPaint(colors.outlineColor), colors.outline, {}, false);
    AddQuads(wanted, settled, ToPaint(colors.fill), 0, {}, true);
}

void Text::AddQuads(const Look& wanted, bool settled, Paint paint, float outline, Vec2 shift, bool isFill) {
    Font& font = Font::Get();
    const Affine& toScreen = wanted.toScreen;
    const float zoom = toScreen.Zoom();
    const bool upright = toScreen.b == 0 && toScreen.c == 0 && toScreen.a > 0 && toScreen.d < 0;
    // Sharp letters need a screen transform that only scales, equally in both directions within
    // 1%. `d` is negative because y points down on the screen.
    const bool sharp = settled && upright && std::abs(toScreen.a + toScreen.d) < 0.01f * toScreen.a;
    const bool isFaded = wanted.alpha < 1;

    std::size_t count = letters.size();
    if (wanted.visible >= 0) count = std::min(count, static_cast<std::size_t>(wanted.visible));
    int line = -1;
    Vec2 start;
    for (std::size_t i = 0; i < count; ++i) {
        const Letter& letter = letters[i];
        const Run& run = runs[static_cast<std::size_t>(letter.run)];
        if (letter.line != line) start = LineStart(wanted.rect, static_cast<std::size_t>(line = letter.line)) + shift;
        const float size = fontSize * run.scale;
        Vec2 origin = toScreen * Vec2{start.x + letter.x, start.y};
        if (run.sprite) {
            if (!isFill) continue;
            const Vec2 spriteSize = run.sprite.Size();
            const Rect part = run.sprite.Part();
            // For size 40 and a sprite 50 units high this is 0.8, and the full image reaches from
            // 34.4 above the baseline to 5.6 below it.
            const float unit = size / spriteSize.y;
            // Images extend slightly below the baseline, like letters with descenders.
            const Affine place{part.size.x * unit,
                               0,
                               0,
                               -part.size.y * unit,
                               start.x + letter.x + part.position.x * unit,
                               start.y + size * 0.86f - part.position.y * unit};
            quads.push_back(
                {run.sprite.GetPage(), run.sprite.Source(), toScreen * place, Faded(plainPaint, wanted.alpha)});
            continue;
        }
        const float exact = std::min(size * zoom, static_cast<float>(largestGlyph));
        // Unless sharp, rounds up to a multiple of 8, so 33 becomes 40 and growing text needs few
        // different glyph sizes.
        const int pixels =
            std::max(1, sharp ? static_cast<int>(std::lround(exact)) : static_cast<int>(std::ceil(exact / 8)) * 8);
        const float glyphZoom = static_cast<float>(pixels) / size;
        Font::GlyphStyle glyphStyle;
        if (outline > 0)
            glyphStyle = {std::max(1, static_cast<int>(std::lround(outline * glyphZoom))), isFaded && shift == Vec2()};
        // Outlined text stays on whole pixels in all its layers, so that they match.
        const bool betweenPixels = sharp && wanted.colors.outline <= 0 && pixels <= largestBetweenPixels;
        if (betweenPixels) {
            // For 10.3 this is 41, which splits into pixel 10 and one quarter. For 10.9 it is 44,
            // which is pixel 11 and no quarters.
            const float quarters = std::round(origin.x * 4);
            origin.x = std::floor(quarters / 4);
            glyphStyle.quarters = static_cast<int>(quarters - origin.x * 4);
        }
        const Font::Glyph& glyph = font.Draw(letter.code, pixels, glyphStyle);
        // Coloured glyphs get no outline, and no shadow either if the text has an outline.
        if (!glyph.page || (glyph.coloured && outline > 0)) continue;
        Affine place{glyph.size.x, 0, 0, glyph.size.y, glyph.corner.x, glyph.corner.y};
        // The baseline stays in place. With y pointing down, a point 10 above it moves 2 to the
        // right.
        if (run.slanted) place = Affine{1, 0, -slant, 1, 0, 0} * place;
        // One glyph pixel covers one screen pixel here, so letters above the largest glyph size
        // must take the other branch to be enlarged.
        if (sharp && size * zoom <= largestGlyph) {
            origin = {std::round(origin.x), std::round(origin.y)};
            place = Affine{1, 0, 0, 1, origin.x, origin.y} * place;
        } else {
            // Converts glyph pixels back to units of the text before the transform. The y column
            // is negated because glyphs have y pointing down.
            const float unit = 1 / glyphZoom;
            place = Affine{toScreen.a * unit,  toScreen.b * unit, -toScreen.c * unit,
                           -toScreen.d * unit, origin.x,          origin.y} *
                    place;
        }
        // A colour tag affects only the fill. Shadow and outline keep the paint of their layer.
        const Paint own = !isFill ? paint : glyph.coloured ? plainPaint : run.paint.value_or(paint);
        quads.push_back({glyph.page, glyph.source, place, Faded(own, wanted.alpha)});
    }
}

}  // namespace engine
