#pragma once

#include <boost/describe/class.hpp>

#include "engine/draw/Label.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Shows the sounds that played last, while the developer menu's switch for it is on.
class AudioList : public Component {
public:
    Ref<SceneObject> panel;
    Ref<Label> lines;

    void Wake() override;
    void LateUpdate() override;
};
BOOST_DESCRIBE_STRUCT(AudioList, (Component), (panel, lines))

}  // namespace brisklane
