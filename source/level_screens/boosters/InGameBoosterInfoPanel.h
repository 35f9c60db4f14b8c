#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"
#include "game/BoostType.h"

namespace engine {
class CanvasGroup;
class Image;
class SpriteRenderer;
}  // namespace engine

namespace brisklane {

using namespace engine;

class TextBrisklane;

// Tells what to do with the tool that is taken up. It lies over the goals, and all but the board and the tool's button
// grows dark.
class InGameBoosterInfoPanel : public Component {
public:
    Ref<TextBrisklane> nameText;
    Ref<TextBrisklane> infoMsg;
    Ref<Image> icon;
    Ref<CanvasGroup> panel;
    // Behind the board, as wide as the view.
    Ref<SpriteRenderer> cover;

    void SetupInfo(BoostType kind);
    void Update() override;

private:
    BoostType shown = BoostType::None;
    float coverPart = 0;
};
BOOST_DESCRIBE_STRUCT(InGameBoosterInfoPanel, (Component), (nameText, infoMsg, icon, panel, cover))

}  // namespace brisklane
