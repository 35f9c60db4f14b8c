/*
 * Hands the sprite and its settings to the painter, fitted into the object's rectangle if it keeps
 * its proportions.
 */
#include "engine/draw/Image.h"

#include <algorithm>

#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE_COMPONENT(Image);

void Image::SetNativeSize() {
    if (!sprite || !Object().HasRect()) return;
    AnchoredRect place = Object().GetRect();
    place.anchorMax = place.anchorMin;
    place.size = sprite.Size();
    Object().SetRect(place);
}

void Image::Draw(Painter& painter, float alpha) {
    Rect rect = Object().LocalRect();
    if (keepAspect && sprite) {
        const Vec2 own = sprite.Size();
        // The smaller ratio makes both sides fit: 200 x 100 in a square of 100 is scaled by 0.5 to
        // 100 x 50, then centred.
        const Vec2 fitted = own * std::min(rect.size.x / own.x, rect.size.y / own.y);
        rect = {rect.Center() - fitted * 0.5f, fitted};
    }
    painter.Add(sprite, rect, Object().WorldTransform(), Faded(ToPaint(color), alpha), borderScale, fill, fillFrom);
}

}  // namespace engine
