#pragma once

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Fills the picture of its object, from the left: points on their way to the stars.
class ProgressBarScript : public Component {
public:
    // From 0 to 1; more is full.
    void UpdateDisplay(float fraction);
    void ResetBar() { UpdateDisplay(0); }
    void AddValue(float delta) { UpdateDisplay(Value() + delta); }
    // A full bar is emptied by the question, for the next round.
    bool IsFull();
    float Value() const;
};
BOOST_DESCRIBE_STRUCT(ProgressBarScript, (Component), ())

}  // namespace brisklane
