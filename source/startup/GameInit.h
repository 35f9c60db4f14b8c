#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// Stands in the start-up scene and brings the splash overlay back when the game starts anew without the first scene.
class GameInit : public SceneInstance<GameInit> {
public:
    void Enabled() override;
    void Start() override;

private:
    void Initialize() override;
};
BOOST_DESCRIBE_STRUCT(GameInit, (Component), ())

}  // namespace brisklane
