#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Stands in the start-up scene and brings the splash overlay back when the game starts anew without the first scene.
class GameInit : public Component {
public:
    static Ref<GameInit> Instance;

    void Wake() override;
    void Enabled() override;
    void Start() override;
    void Destroyed() override;
};
BOOST_DESCRIBE_STRUCT(GameInit, (Component), ())

}  // namespace brisklane
