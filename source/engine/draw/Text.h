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
    // Above 0: the text shrinks to fit its rectangle, down to this size.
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
    float outline = 0;  // its width
    Color outlineColor{0, 0, 0, 1};
    Vec2 shadow;  // how far it falls, y upwards; none at 0 0
    Color shadowColor{0, 0, 0, 0.5f};
    bool operator==(const TextColors&) const = default;
};

// A text that is shaped once and drawn often. Rich texts know
//   <color=#RRGGBB> <size=40> <i> <link=ID>, each up to its </...>, <sprite=ui/coin> and <br>.
class Text {
public:
    // Shapes again only what changed.
    void Set(std::string_view text, const TextStyle& style, Vec2 space);

    // What the text takes up, at most its space unless it overflows.
    Vec2 Size() const { return size; }
    int LineCount() const { return int(lines.size()); }
    // Letters and pictures, without blanks at the ends of lines.
    int LetterCount() const { return int(letters.size()); }
    // Of the whole: its first letter stands on the right, as in Hebrew and Arabic.
    bool RunsToTheLeft() const { return runsToTheLeft; }
    // How far right in the rectangle the next letter is written, in front of this one or behind the last; for one line.
    float CaretAt(const Rect& rect, std::size_t letter) const;
    struct Link {
        std::string id;
        int index;  // among the text's links
    };
    // The link that is written at a point of the rectangle.
    std::optional<Link> LinkAt(const Rect& rect, Vec2 point) const;

    // `visible` letters at most, for texts that are typed.
    void Draw(Painter& painter, const Rect& rect, const Affine& toWorld, const TextColors& colors, float alpha = 1,
              int visible = -1);

private:
    struct Run {  // what the tags say of a stretch of letters
        float scale = 1;
        std::optional<Paint> paint;
        bool slanted = false;
        int link = -1;
        Sprite sprite;
    };
    struct Letter {
        char32_t code;
        int run;
        int level = 0;  // odd for those that run to the left
        float x = 0;    // from the left end of its line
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

    std::string text;
    TextStyle style;
    Vec2 space;
    bool shaped = false;
    bool runsToTheLeft = false;

    std::vector<Run> runs;
    std::vector<std::string> links;
    std::vector<Letter> source;   // all, as written
    std::vector<Letter> letters;  // those that are placed
    std::vector<Line> lines;
    float fontSize = 0;
    Vec2 size;
    bool hasBrokenWord = false;

    Look look;
    bool lookSettled = false;
    std::vector<Quad> quads;
};

}  // namespace engine
