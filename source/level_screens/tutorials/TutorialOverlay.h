#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

class TextBrisklane;

// The panels for the gardener's texts.
BOOST_DEFINE_ENUM_CLASS(TutorialPosition, Top, Middle, Bottom)

// Shows a tutorial over everything else: the dark layer, the gardener with a text, and the pointing hand.
class TutorialOverlay : public Component {
public:
    WeakRef<Image> darkLayer;
    // As large as the dark layer, and enabled only to catch touches.
    WeakRef<Button> cover;
    // Has a child for each `TutorialPosition`.
    WeakRef<SceneObject> narrationPanel;
    WeakRef<Skeleton> pointerObj;

    // Shows the gardener with a text. Returns the text, so that the caller can fill in its placeholders. If
    // `tapContinues` is true, a line below the text says so.
    TextBrisklane& ShowText(const std::string& position, const std::string& textId, bool tapContinues);
    void SetDarkLayerActiveOpacity(float opacity);
    // Blocks touches below the dark layer. Calls `tapped` for each tap there.
    void CatchTouches(std::function<void()> tapped);
    struct Pointing {
        std::string animation;
        float cell = 0;        // length of a swipe, in world units; 0: the hand's usual size
        bool flipped = false;  // comes from the upper left
    };
    // Lets the hand follow a place in the world. A tapping hand comes from a side with enough room on the screen.
    void PointAt(std::function<Vec2()> place, const Pointing& how);
    // Returns the order for canvases that are drawn over the dark layer.
    int HighlightOrder() const;
    // Hides the text and the hand, and no longer catches touches.
    void Clear();

    void Wake() override;
    void LateUpdate() override;

private:
    std::function<Vec2()> pointedAt;
    Pointing pointing;
    std::function<void()> onTap;
};
BOOST_DESCRIBE_STRUCT(TutorialOverlay, (Component), (darkLayer, cover, narrationPanel, pointerObj))

}  // namespace brisklane
