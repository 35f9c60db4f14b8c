/*
 * Reports the link under the pointer when the text is clicked; a click beside the links does
 * nothing.
 */
#include "engine/ui/TextLinks.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Touch.h"

namespace engine {

DESCRIBE_COMPONENT(TextLinks);

void TextLinks::Clicked() {
    auto* label = Object().Get<Label>();
    if (!label) return;
    if (const auto link = label->LinkAt(Touch::WorldPoint())) tapped(link->id, link->index);
}

}  // namespace engine
