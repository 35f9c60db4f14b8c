#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine {

// Makes the links of the rich label on the same object answer taps.
class TextLinks : public Control {
public:
    // The link's id, and its place among the links of the text.
    Event<const std::string&, int> tapped;
    void Clicked() override;
};
BOOST_DESCRIBE_STRUCT(TextLinks, (Control), ())

}  // namespace engine
