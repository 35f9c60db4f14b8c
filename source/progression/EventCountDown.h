#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(TimedEvent, SeasonPass, Quest)

// Lets the CountDownTimer of its object tell how long an event still runs.
class EventCountDown : public engine::Component {
public:
    TimedEvent event = TimedEvent::SeasonPass;
    void Start() override;
};
BOOST_DESCRIBE_STRUCT(EventCountDown, (engine::Component), (event))

}  // namespace brisklane
