#pragma once

#include <functional>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

class TextBrisklane;

// What a lesson shows over everything else: the dark layer, the gardener with a sentence, and the pointing hand.
class TutorialOverlay : public Component {
public:
    WeakRef<Image> darkLayer;
    // As large as the dark layer; off unless touches are caught.
    WeakRef<Button> cover;
    // Its children are the panels "Top", "Middle" and "Bottom".
    WeakRef<SceneObject> narrationPanel;
    WeakRef<Skeleton> pointerObj;

    // Shows the gardener with a sentence. Answers the text in which it stands, for a sentence that needs more than its
    // id.
    TextBrisklane& Speak(const std::string& position, const std::string& textId);
    void SetDarkLayerActiveOpacity(float opacity);
    // Keeps touches from what lies below the dark layer, and tells of taps there.
    void CatchTouches(std::function<void()> tapped);
    struct Pointing {
        std::string animation;
        float cell = 0;  // the length of a swipe there, in units of the world; 0 for that of a hand in its usual size
        bool flipped = false;  // comes from above and the left
    };
    // The hand follows the place, in the world. One that taps comes from where it has room on the screen.
    void PointAt(std::function<Vec2()> place, const Pointing& how);
    // The order of canvases that stand out from the dark.
    int LitOrder() const;
    // The panel and the hand go.
    void FallSilent();

    void Wake() override;
    void LateUpdate() override;

private:
    std::function<Vec2()> pointedAt;
    Pointing pointing;
    std::function<void()> onTap;
};
BOOST_DESCRIBE_STRUCT(TutorialOverlay, (Component), (darkLayer, cover, narrationPanel, pointerObj))

}  // namespace brisklane
