#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace engine {

// Makes the links in the text of the same object react to taps.
class TextLinks : public Control {
public:
    // Receives the link's id, and its position among the links of the text.
    Event<const std::string&, int> tapped;
    void Clicked() override;
};
BOOST_DESCRIBE_STRUCT(TextLinks, (Control), ())

}  // namespace engine
