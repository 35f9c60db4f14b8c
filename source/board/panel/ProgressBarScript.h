#pragma once

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Shows progress by filling the image of its object from the left.
class ProgressBarScript : public Component {
public:
    // From 0 to 1. Higher values count as 1.
    void UpdateDisplay(float fraction);
    void ResetBar() { UpdateDisplay(0); }
    void AddValue(float delta) { UpdateDisplay(Value() + delta); }
    // Returns true if the bar is full. Also empties a full bar for the next round.
    bool IsFull();
    float Value() const;
};
BOOST_DESCRIBE_STRUCT(ProgressBarScript, (Component), ())

}  // namespace brisklane
