#pragma once

#include <boost/describe/class.hpp>
#include <functional>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

namespace engine {
class Figure;
class Image;
}  // namespace engine

namespace brisklane {

using namespace engine;

class TextBrisklane;

// What a lesson shows over everything else: the dark layer, the gardener with a sentence, and the pointing hand.
class TutorialOverlay : public Component {
public:
    Ref<Image> darkLayer;
    // Its children are the panels "Top", "Middle" and "Bottom".
    Ref<SceneObject> narrationPanel;
    Ref<Figure> pointerObj;

    // Answers where the sentence is written, for a text that needs more than its id.
    TextBrisklane& Speak(const std::string& position, const std::string& textId);
    void SetDarkLayerActiveOpacity(float opacity);
    // Keeps touches from what lies below.
    void CatchTouches(bool on);
    // The hand follows the place, in the world. `cell` is the length of a swipe there, in units of the world.
    void PointAt(std::function<Vec2()> place, const std::string& animation, float cell = 0);
    // The panel and the hand go.
    void FallSilent();
    bool IsSpeaking() const;

    void LateUpdate() override;

private:
    std::function<Vec2()> pointedAt;
};
BOOST_DESCRIBE_STRUCT(TutorialOverlay, (Component), (darkLayer, narrationPanel, pointerObj))

}  // namespace brisklane
