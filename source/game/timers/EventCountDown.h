#pragma once

#include <boost/describe/class.hpp>
#include <string>

#include "engine/scene/Component.h"

namespace brisklane {

// Lets the CountDownTimer of its object tell how long an event is still running. A popup in which it stands closes when
// that round is over.
class EventCountDown : public engine::Component {
public:
    std::string event = "SeasonPass";  // as a NamedEvent
    void Wake() override;
    void Enabled() override;

private:
    void Turn();
};
BOOST_DESCRIBE_STRUCT(EventCountDown, (engine::Component), (event))

}  // namespace brisklane
