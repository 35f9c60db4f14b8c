#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/SceneObject.h"

namespace brisklane {

class TextBrisklane;

// One day of the calendar.
class DailyLoginDay : public engine::Component {
public:
    void Show(int day, int currentDay);

    engine::Ref<engine::SceneObject> highlight, gift, tick;
    engine::Ref<TextBrisklane> label;
};
BOOST_DESCRIBE_STRUCT(DailyLoginDay, (engine::Component), (highlight, gift, tick, label))

}  // namespace brisklane
