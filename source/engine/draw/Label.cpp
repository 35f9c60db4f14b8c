/*
 * Passes the label's settings and current size to its Text before each drawing or query, so
 * changed fields take effect without a separate update.
 */
#include "engine/draw/Label.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE_COMPONENT(Label);

Text& Label::Shaped() {
    shaped.Set(text, {size, smallest, wrap, rich, align, anchor, lineSpacing}, Object().LocalRect().size);
    return shaped;
}

// Returns the distance from the left side of the rectangle.
float Label::CaretAt(std::size_t letter) { return Shaped().CaretAt({{}, Object().LocalRect().size}, letter); }

std::optional<Text::Link> Label::LinkAt(Vec2 worldPoint) {
    // The touched point has to be in the object's own coordinates, like the rectangle it is
    // compared with.
    return Shaped().LinkAt(Object().LocalRect(), Object().ToLocal(worldPoint));
}

void Label::Draw(Painter& painter, float alpha) {
    Shaped().Draw(painter, Object().LocalRect(), Object().WorldTransform(),
                  {color, outline, outlineColor, shadow, shadowColor}, alpha, visibleLetters);
}

}  // namespace engine
