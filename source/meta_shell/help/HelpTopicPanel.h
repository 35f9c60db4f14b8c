#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/SceneObject.h"

namespace engine {
class Label;
}

namespace brisklane {

// A topic in the list of the help. Its head opens and closes it.
class HelpTopicPanel : public engine::Component {
public:
    void OnToggle(bool open);

    engine::Ref<engine::Label> text;
    engine::Ref<engine::SceneObject> subtopics;
};
BOOST_DESCRIBE_STRUCT(HelpTopicPanel, (engine::Component), (text, subtopics, OnToggle))

}  // namespace brisklane
