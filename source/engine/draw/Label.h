#pragma once

#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"

namespace engine {

class Label : public Graphic {
public:
    std::string text;
    Color color;
    float size = 40;
    // If above 0, the text may shrink to this size to fit.
    float smallest = 0;
    TextAlign align = TextAlign::Center;
    TextAnchor anchor = TextAnchor::Middle;
    bool wrap = true;
    bool rich = true;
    float lineSpacing = 1;
    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    Vec2 shadow;
    Color shadowColor{0, 0, 0, 0.5f};
    // How many letters are visible while a text is being typed. Below 0, all are visible.
    int visibleLetters = -1;

    // These functions describe the current text, even if it was never drawn.
    int LineCount() { return Shaped().LineCount(); }
    int LetterCount() { return Shaped().LetterCount(); }
    Vec2 TextSize() { return Shaped().Size(); }
    bool IsRightToLeft() { return Shaped().IsRightToLeft(); }
    float CaretAt(std::size_t letter);
    std::optional<Text::Link> LinkAt(Vec2 worldPoint);

    void Draw(Painter& painter, float alpha) override;

private:
    Text& Shaped();
    Text shaped;
};
BOOST_DESCRIBE_STRUCT(Label, (Component),
                      (text, color, size, smallest, align, anchor, wrap, rich, lineSpacing, outline, outlineColor,
                       shadow, shadowColor, visibleLetters))

}  // namespace engine
