#pragma once

#include <boost/describe/enum.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Sprite.h"

namespace engine {

enum class TextAlign { Left, Center, Right };
BOOST_DESCRIBE_ENUM(TextAlign, Left, Center, Right)
enum class TextAnchor { Top, Middle, Bottom };
BOOST_DESCRIBE_ENUM(TextAnchor, Top, Middle, Bottom)

struct TextStyle {
    float size = 40;
    // If above 0, the text may shrink to this size to fit its rectangle.
    float smallest = 0;
    bool wrap = true;
    bool rich = true;
    TextAlign align = TextAlign::Center;
    TextAnchor anchor = TextAnchor::Middle;
    float lineSpacing = 1;
    bool operator==(const TextStyle&) const = default;
};

struct TextColors {
    Color fill;
    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    Vec2 shadow;  // offset, y pointing up; (0, 0) for no shadow
    Color shadowColor{0, 0, 0, 0.5f};
    bool operator==(const TextColors&) const = default;
};

// A text that is laid out once and drawn often. Rich texts support these tags:
//   <color=#RRGGBB> <size=40> <i> <link=ID>, each closed by </...>, <sprite=ui/coin> and <br>
class Text {
public:
    // Lays out the text again only if something has changed.
    void Set(std::string_view text, const TextStyle& style, Vec2 space);

    // Larger than the available space if the text doesn't fit.
    Vec2 Size() const { return size; }
    int LineCount() const { return static_cast<int>(lines.size()); }
    // Counts letters, spaces and images, but not line breaks.
    int LetterCount() const { return static_cast<int>(letters.size()); }
    // True if the whole text starts on the right, as in Hebrew and Arabic.
    bool IsRightToLeft() const { return isRightToLeft; }
    // Returns the x position of the caret before this letter, or behind the last one. Only for texts with a single
    // line.
    float CaretAt(const Rect& rect, std::size_t letter) const;
    struct Link {
        std::string id;
        int index;  // position among the links of the text
    };
    std::optional<Link> LinkAt(const Rect& rect, Vec2 point) const;

    // Draws at most `visible` letters, for texts that are being typed. If it is below 0, draws all.
    void Draw(Painter& painter, const Rect& rect, const Affine& toWorld, const TextColors& colors, float alpha = 1,
              int visible = -1);

private:
    struct Run {  // the format of consecutive letters
        float scale = 1;
        std::optional<Paint> paint;
        bool slanted = false;
        int link = -1;
        Sprite sprite;
    };
    struct Letter {
        char32_t code;
        int run;
        int level = 0;  // odd for letters that run from right to left
        float x = 0;    // from the left end of the line
        float width = 0;
        int line = 0;
    };
    struct Line {
        std::size_t first = 0, last = 0;
        float width = 0;
        float height = 0;
    };
    struct Look {
        Rect rect;
        Affine toScreen;
        TextColors colors;
        float alpha = -1;
        int visible = 0;
        int edition = 0;
        bool operator==(const Look&) const = default;
    };

    void Parse();
    bool ParseTag(std::string_view tag, std::vector<int>& open);
    void FindDirections();
    void Shape(float size);
    void Arrange();
    Vec2 LineStart(const Rect& rect, std::size_t line) const;
    void Build(const Look& look, bool settled);
    // Adds one layer: the shadow, the outline or the letters themselves.
    void AddQuads(const Look& look, bool settled, Paint paint, float outline, Vec2 shift, bool isFill);

    std::string text;
    TextStyle style;
    Vec2 space;
    bool shaped = false;
    bool isRightToLeft = false;

    std::vector<Run> runs;
    std::vector<std::string> links;
    std::vector<Letter> source;   // in their original order
    std::vector<Letter> letters;  // with their positions
    std::vector<Line> lines;
    float fontSize = 0;
    Vec2 size;
    bool hasBrokenWord = false;

    Look look;
    bool lookSettled = false;
    std::vector<Quad> quads;
};

}  // namespace engine
