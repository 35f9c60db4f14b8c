#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/SceneObject.h"

namespace brisklane {

class TextBrisklane;

// One day of the calendar.
class DailyLoginDay : public engine::Component {
public:
    // A great gift comes in a chest.
    void Show(int day, int currentDay, bool isChest);

    engine::Ref<engine::SceneObject> highlight, gift, tick;
    engine::Ref<TextBrisklane> label;
};
BOOST_DESCRIBE_STRUCT(DailyLoginDay, (engine::Component), (highlight, gift, tick, label))

}  // namespace brisklane
